/*
 * Makes one table of "data/RemoteMessages.inc", in which a row joins an event, its sender and the
 * reader that turns the received data into the event's value. messagesOf() picks the rows of one
 * kind and connection; callsOf() and resultsOf() keep such lists for the handlers of the
 * connections. broadcasts() looks at the remaining kind and finds a reader by the name of the
 * event. The tables are built at first use and stay as they are from then on.
 */
#include "foundation/messages/RemoteMessages.h"

#include "data/ConnectionType.h"
#include "data/LiveAudienceRemarkRequestListData.h"
#include "data/LiveRemoteRoomStatusData.h"
#include "data/MessageData.h"
#include "data/chat/ProhibitChatData.h"
#include "data/chat/ProhibitChatListData.h"
#include "data/chat/RemoteChatMessageCollection.h"
#include "data/polls/QuickEnqueteGraphData.h"
#include "data/polls/QuickEnqueteOriginalData.h"
#include "data/polls/QuickEnqueteStatusData.h"
#include "data/settings/Setting.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "data/users/LiveAudienceSearchResultData.h"
#include "data/users/LiveChangeUserStatusOrderData.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/video/AlertDisruptionPresenterData.h"
#include "data/video/FMLESetScreenNameResult.h"
#include "data/video/LiveChangePresenterVideoSourceOrderData.h"
#include "data/video/LiveRequestChangePresenterVideoSourceData.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "data/video/LiveVideoSourceChangePropertyData.h"
#include "data/video/LiveVideoSourcesListData.h"
#include "data/video/VideoAvatarData.h"
#include "data/whiteboard/AllBookFixData.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/AnimationPlayFromPositionData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/CreatePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "data/whiteboard/DocumentUploadData.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/LineDrawsData.h"
#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/PageData.h"
#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "data/whiteboard/ScaleData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"
#include "net/relay/LiveCdnTroubleInfo.h"

namespace aulivo::remoteMessages {
namespace {

// Readers

template <class Record>
Value record(const Value& data)
{
    // When no record can be made of the data, the value is empty, so RemoteEvent::record() gives
    // none and listeners have to test for it.
    const auto record = Record::create(data);
    return record ? Value(record) : Value();
}

// For events that say enough by happening: whatever was sent with them is dropped.
Value nothing(const Value& /*data*/)
{
    return {};
}

Value asReceived(const Value& data)
{
    return data;
}

// Puts an empty record in place of an absent value, so that fields can be looked up either way.
// Anything else passes unchanged, even if it is no record.
Value recordAsReceived(const Value& data)
{
    return data.isNothing() ? Value::record() : data;
}

// The list has one entry in any case, also when nothing was sent.
Value inList(const Value& data)
{
    return Value::list({data});
}

Value text(const Value& data)
{
    return settings::toText(data);
}

// Keeps an absent text absent, whereas text() leaves that case to settings::toText().
Value optionalText(const Value& data)
{
    return data.isNothing() ? Value() : data.toText();
}

Value number(const Value& data)
{
    return settings::toNumber(data);
}

Value flag(const Value& data)
{
    return data.truth();
}

// Looks just at the first entry: [true, 5] gives true.
Value firstAsFlag(const Value& list)
{
    return list[0].truth();
}

// Of [a, b] it makes a list with the record of a alone. If a can't be read, the list still has one
// entry, an empty one.
Value firstUserInList(const Value& list)
{
    return Value::list({record<RemoteUserStatusData>(list[0])});
}

// The table

/// Broadcasts have no method of their own: they are named like their events.
struct Sender {
    enum Kind { Broadcast, Call, Result } kind = Broadcast;
    std::uint32_t connection = 0;
    QString method;
};

// News and Drawing are equal, both a broadcast with connection 0 and no method. The two names sort
// the lines of the table; the code makes no difference between them.
const Sender News;
const Sender Drawing;

Sender Center(const QString& method)
{
    return {Sender::Call, ConnectionType::CENTER, method};
}

// Has the same connection as Center() but another kind: the method is one that this client calls,
// and the row stands for what comes back.
Sender Answer(const QString& method)
{
    return {Sender::Result, ConnectionType::CENTER, method};
}

Sender Whiteboard(const QString& method)
{
    return {Sender::Call, ConnectionType::WHITEBOARD, method};
}

Sender Relay(const QString& method)
{
    return {Sender::Call, ConnectionType::RELAY, method};
}

struct Row {
    QString eventType;
    Sender sender;
    Reader read;
};

const std::vector<Row>& rows()
{
    // Each line of the included table becomes a row. AULIVO_MESSAGE_TOO lets a further message
    // lead to an event that another line declares, as RemoteEvent.h makes no member of it.
    // AULIVO_LOG leaves the event type empty, by which LiveNetConnectionEventListener knows that
    // it should just log the message.
    static const std::vector<Row> rows = {
#define AULIVO_MESSAGE(name, type, sender, reader, ...) {RemoteEvent::name, sender, reader},
#define AULIVO_MESSAGE_TOO(name, sender, reader, ...) {RemoteEvent::name, sender, reader},
#define AULIVO_LOG(sender, ...) {{}, sender, asReceived},
#include "data/RemoteMessages.inc"
    };
    return rows;
}

Messages messagesOf(Sender::Kind kind, std::uint32_t connection)
{
    Messages messages;
    for (const Row& row : rows()) {
        // The kind has to match as well, since calls and answers of the center share one
        // connection.
        if (row.sender.kind == kind && row.sender.connection == connection)
            messages.push_back({row.sender.method, row.eventType, row.read});
    }
    return messages;
}

}  // namespace

const Messages& callsOf(std::uint32_t connection)
{
    static std::map<std::uint32_t, Messages> known;
    // An entry is made once and never replaced; the list built for a later call with the same
    // connection is thrown away. std::map leaves its entries in place when others are added, which
    // the returned references rely on. A container that moves its entries wouldn't do.
    return known.try_emplace(connection, messagesOf(Sender::Call, connection)).first->second;
}

const Messages& resultsOf(std::uint32_t connection)
{
    static std::map<std::uint32_t, Messages> known;
    return known.try_emplace(connection, messagesOf(Sender::Result, connection)).first->second;
}

const QHash<QString, Reader>& broadcasts()
{
    static const QHash<QString, Reader> readers = [] {
        QHash<QString, Reader> found;
        for (const Row& row : rows()) {
            // If two broadcast rows have the same event, insert() keeps the reader of the later
            // one.
            if (row.sender.kind == Sender::Broadcast)
                found.insert(row.eventType, row.read);
        }
        return found;
    }();
    return readers;
}

}  // namespace aulivo::remoteMessages
