/*
 * Lets servers send every message of a table and checks which events come of it, in which order,
 * and a detail of the value they carry. A row travels from the test's server to the client as a
 * call, an answer or a broadcast, is translated by the listener of its connection or stream, and
 * leaves through the shared dispatcher. There listenTo() has put a listener that notes the type in
 * heard and the value in value. Since the messages cross a connection, the tests wait before they
 * compare. One fixture serves the whole table, so heard is cleared before each row.
 */
#include "foundation/messages/RemoteMessages.h"

#include <gtest/gtest.h>

#include "LiveServers.h"
#include "core/NotificationCenter.h"
#include "data/LiveAudienceRemarkRequestListData.h"
#include "data/LiveRemoteRoomStatusData.h"
#include "data/MessageData.h"
#include "data/chat/ProhibitChatListData.h"
#include "data/chat/RemoteChatMessageCollection.h"
#include "data/polls/QuickEnqueteOriginalData.h"
#include "data/polls/QuickEnqueteStatusData.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "data/users/LiveAudienceSearchResultData.h"
#include "data/users/LiveChangeUserStatusOrderData.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/video/AlertDisruptionPresenterData.h"
#include "data/video/FMLESetScreenNameResult.h"
#include "data/video/LiveRequestChangePresenterVideoSourceData.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "data/video/LiveVideoSourceChangePropertyData.h"
#include "data/video/LiveVideoSourcesListData.h"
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
#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "data/whiteboard/ScaleData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveNetConnectionEventListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveCommunicationStream.h"
#include "net/ServerConnectionProxy.h"
#include "net/relay/LiveCdnTroubleInfo.h"
#include "runtime/encoding/Json.h"
#include "support/Heard.h"
#include "support/RoomMessages.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

// How a row looks at an event's value

QString textOf(const Value& value)
{
    // JSON text also shows the type: a text comes out in quotes, a number without them. A row that
    // expects "\"7\"" therefore fails if the reader delivers the number 7.
    return json::write(value);
}

// Writes a point as a list of two numbers, such as [10,20]. The overloads have to stand above
// its(): its call to textOf() would not find a later one for a type from another namespace, such
// as this.
QString textOf(const QPointF& point)
{
    return textOf(Value::list({point.x(), point.y()}));
}

// Tells only how many items there are. Rows use it where the count shows enough, for instance that
// an unusable entry was left out.
template <class T>
QString textOf(const std::vector<T>& items)
{
    return u"%1 items"_s.arg(items.size());
}

// Has no body because it is used only inside decltype: it yields the class that a member pointer
// belongs to, so a row can name the member alone. For an inherited member that is the base class
// which declares it.
template <class Class, class Member>
Class classOf(Member Class::*);

/// One member of the record that the value must be.
template <auto member>
QString its(const Value& value)
{
    const auto record = value.toObject<decltype(classOf(member))>();
    // A value that is missing or of another class gives a text that no row expects. The row then
    // fails with a readable difference instead of reading through a null pointer, and the table
    // goes on.
    return record ? textOf((*record).*member) : u"no such record"_s;
}

// Shows the whole value. An event without a value gives an empty text, which differs from an event
// that carries an empty one: removeUser without an argument expects "\"\"", cancelRemark expects
// nothing at all.
QString itself(const Value& value)
{
    return value.isMissing() ? QString() : textOf(value);
}

// The first three are the ids of the connections, so that they can be passed on as such. The
// others count on from the relay's id, which therefore has to be the highest of the three;
// otherwise a connection could be taken for a Result or a broadcast. Both kinds of broadcast must
// stay at the end, because send() recognises them by source >= Broadcast.
enum Source : std::uint32_t {
    Center = ConnectionType::CENTER,
    Board = ConnectionType::WHITEBOARD,
    Relay = ConnectionType::RELAY,
    Result,  ///< of a call to the center
    Broadcast,
    BroadcastAbout,  ///< with "uid": 7
};

// A row is looked at after its last event, so look gets the value of that one. The events before
// it, such as willAddUser ahead of addUser, are checked by name and order alone.
struct Row {
    Source source;
    // Not a key: the same method may stand in several rows, with other arguments or from another
    // source. failedPublishFromFmle, for example, carries no value when the center calls it but
    // keeps its text when it is broadcast.
    const char* method;
    // A broadcast without an argument has no "result" at all, and what becomes of that depends on
    // the method: getWaitingUsersLength gives 0, removeUser an empty text,
    // noticeClearDeprecatedEdge an empty record.
    const char* argument;  ///< JSON; null: nothing is sent along
    const char* events;    ///< all that come of it, in their order
    QString (*look)(const Value&);
    // The value after the client has read it, not as it was sent. getOpinionDataLength sends the
    // text "12" and expects the number 12; changeOpenOpinionaireStatus sends 1 and expects true.
    const char* expected;
};

// The JSON samples are macros so that the compiler can join them with the literals around them, as
// in "[" ANN ", {}]". Here uid and pid differ in case, so a row that expects "ann" proves that the
// pid was read and not the uid.
#define ANN R"({"uid": "Ann", "pid": "ann"})"
// A room status is a list whose entries are known by position. Counted from 0, the 5 at position 8
// is read as assignedInterface and the "key" at position 11 as selectedResearchKey. Their
// neighbours hold other values, so a reader that is off by one fails.
#define SLOTS "[0,1,0,0,0,0,0,0,5,0,0,\"key\",\"\",0,0,[],\"\"]"
// One page, used alone and inside larger messages. Its own scale ends in [0, 0], while the
// receiveChangePage row puts [5, 6] beside it; the expected centre [5,6] shows that the outer
// scale is the one that is read.
#define PAGE R"({"image": "a.png", "text": [], "scale": [[100, 0], [0, 0]], "point": [], "isSwf": false})"
// Several pages in columns: each field has one list, and entry i of every list belongs to page i.
// Two entries each give "2 items", and "page" is the index of the current page, here 1.
#define PAGES                                                                                     \
    R"({"page": 1, "image": ["a", "b"], "text": [[], []], "scale": [[], []], "point": [[], []],)" \
    R"("isSwf": [0, 1], "presentation": [[], []]})"

// Several rows differ in one detail that decides the result. setOpinionaireStatus with
// openedOpinion null gives a record, without that key an event with no value. Of two entries in
// addRandomPlay the empty user is dropped, leaving "1 \"ann\"", and getProhibitChatCollection
// drops its null. requestVideoSources names ann twice and keeps her once, whereas the broadcast
// addChatMessage keeps even its empty message and gives 3 items. changeActiveSharingClient forgets
// the key "k" when activation is false.
const Row rows[] = {
    {Center, "alertInvalidUserStatusForRemark", "[1,0]", "invalidUserStatusToBeSpeaker", itself, "[1,0]"},
    {Center, "allowRemark", "[1]", "assignToBeSpeaker", itself, "true"},
    {Center, "allowRemark", nullptr, "assignToBeSpeaker", itself, "false"},
    {Center, "cancelRemark", "\"ann\"", "cancelToBeSpeaker", itself, "\"ann\""},
    {Center, "changeActiveSharingClient", R"({"activation": true, "sharingKey": "k"})", "changeActiveSharingClient",
     its<&DesktopSharingStatusData::key>, "\"k\""},
    {Center, "clearAudienceVideo", nullptr, "stopRandomPlay", itself, ""},
    {Center, "coercionExit", "{}", "willCoercionExit coercionExit", itself, ""},
    {Center, "dissolvedAssignRemark", nullptr, "cancelAssigningToSpeaker", itself, ""},
    {Center, "getOriginalData", R"({"Ann": {"ans": "YES"}, "7": {"ans": "1"}})", "updateQuickEnqueteResultData",
     its<&QuickEnqueteOriginalData::data>, "2 items"},
    {Center, "addRandomPlay", "[" ANN ", {}]", "addRandomPlay",
     [](const Value& list) { return u"%1 "_s.arg(list.size()) + its<&RemoteUserStatusData::pid>(list[0]); },
     "1 \"ann\""},
    {Center, "onCancelRequestChairman", nullptr, "cancelToBePresenter", itself, ""},
    {Center, "removeRandomPlay", "\"ann\"", "removeRandomPlay", itself, "\"ann\""},
    {Center, "openOpinionData", R"({"1": 5, "2": 0, "YES": "3"})", "openOpinionData",
     its<&QuickEnqueteGraphData::source>, "3 items"},
    {Center, "rejectByDoubleConnection", nullptr, "rejectedByMultiLogin", itself, ""},
    {Center, "removeHost", "\"ann\"", "removeHost", itself, "\"ann\""},
    {Center, "requestRemark", R"({"pid":"ann"})", "requestRemark", itself, R"({"pid":"ann"})"},
    {Center, "setMeetingTime", "90000", "setMeetingTime", itself, "90000"},
    {Center, "setOpinionaireStatus", R"({"number": 3, "isReceive": true, "openedOpinion": null})",
     "setOpinionaireStatus", its<&QuickEnqueteStatusData::index>, "3"},
    {Center, "setOpinionaireStatus", R"({"number": 3, "isReceive": true})", "setOpinionaireStatus", itself, ""},
    {Center, "startRandomPlayPublishing", nullptr, "requestPublishForRandomPlay", itself, ""},
    {Center, "stopRandomPlayPublishing", "\"ann\"", "requestUnpublishForRandomPlay", itself, "\"ann\""},
    {Center, "noticeRecommendEdge", R"({"useSecondary": true})", "noticeRecommendEdge",
     its<&LiveCdnTroubleInfo::useSecondary>, "true"},
    {Center, "receiveConvertedDocument", R"({"code": 1, "path": ["a"]})", "receiveConvertedDocument",
     its<&DocumentUploadData::code>, "1"},
    {Center, "addHost", ANN, "addHost", its<&RemoteUserStatusData::pid>, "\"ann\""},
    {Center, "removeRequestingRemark", "\"ann\"", "removeRequestingRemark", itself, "\"ann\""},
    {Center, "addChatMessage", R"({"message": "Hello"})", "addChatMessage",
     its<&RemoteChatMessageCollection::collection>, "1 items"},
    {Center, "updateAudiences", "[[],[\"s\"]]", "updateAudiences", itself, "[[],[\"s\"]]"},
    {Center, "successPublishFromFmle", "\"e\"", "successPublishFromFmle", itself, "\"e\""},
    {Center, "failedPublishFromFmle", "\"e\"", "failedPublishFromFmle", itself, ""},
    {Center, "requestChangePresenterVideoSource", R"(["Ann", "ann", [true]])", "acceptSomeoneRequestToBePresenter",
     its<&LiveRequestChangePresenterVideoSourceData::targetUid>, "\"Ann\""},
    {Center, "acceptRequestingChangePresenterVideoSource", nullptr, "acceptRequestToBePresenter", itself, ""},
    {Center, "calledNotExistUser", "[1]", "calledNotExistUser", itself, "[1]"},
    {Center, "calledMobileUser", "[1]", "calledMobileUser", itself, "[1]"},
    {Center, "noticeRejectRequestToBePresenter", "[1]", "noticeRejectRequestToBePresenter", itself, "[1]"},
    {Center, "noticeFinishPlayingMovie", "[3,9]", "noticeFinishPlayingMovie", itself, "[3,9]"},

    {Board, "receiveChangeAsynchronousPage", R"({"a":1})", "changeAsyncPage", itself, R"({"a":1})"},
    {Board, "onConnectSucsses", R"({"id":4})", "completeConnectToWB", itself, R"({"id":4})"},
    {Board, "setAllPageData", PAGES, "acceptAllPageData", its<&AllPageData::pages>, "2 items"},
    {Board, "setPrintPageData", PAGES, "acceptAllPageData", its<&AllPageData::currentPageIndex>, "1"},
    {Board, "setPrintPageData", "{}", "acceptAllPageData", itself, ""},
    {Board, "setCurrentPageData", PAGE, "acceptCurrentPageData", its<&PageData::image>, "\"a.png\""},
    {Board, "receiveBookData", R"({"data": [{"id": 1}]})", "receiveBookData", its<&AllBookFixData::bookDatas>,
     "1 items"},
    {Relay, "connectResultQuazelSeminarRelay", "[\"10.0.0.1\"]", "successConnectRelay", itself, "[\"10.0.0.1\"]"},

    {Result, "searchAudienceByUserName", R"(["An", [["Ann", "ann"]]])", "acceptSearchAudienceResult",
     its<&LiveAudienceSearchResultData::searchWord>, "\"An\""},
    {Result, "getWaitingUsers", "[{}, {}]", "acceptWaitingUsersResult", its<&LiveAudienceRemarkRequestListData::data>,
     "2 items"},
    {Result, "getAudienceUsersLength", "[12]", "getAudienceUsersLength", itself, "[12]"},
    {Result, "getWaitingUsersLength", "2", "getWaitingUsersLength", itself, "2"},
    {Result, "getProhibitChatCollection", R"([{"mode": "add"}, null])", "acceptProhibitChatList",
     its<&ProhibitChatListData::data>, "1 items"},
    {Result, "getAudienceForRandom", "[{}]", "getAudienceForRandom", itself, "[{}]"},
    {Result, "getRoomStatus", SLOTS, "onChangeRoomStatus", its<&LiveRemoteRoomStatusData::assignedInterface>, "5"},
    {Result, "getRoomStatus", nullptr, "onChangeRoomStatus", itself, ""},
    {Result, "requestVideoSources", "[" ANN "," ANN "]", "acceptVideoSourceList", its<&LiveVideoSourcesListData::data>,
     "1 items"},
    {Result, "sendTextMessage", "true", "successSendTextMessage", itself, "true"},
    {Result, "changeAwayMode", R"({"pid": "me", "mode": true})", "acceptChangeAway",
     its<&LiveChangeUserStatusOrderData::mode>, "true"},
    {Result, "changeMuteMode", R"({"pid": "me", "mode": true})", "acceptChangeMicMute",
     its<&LiveChangeUserStatusOrderData::mode>, "true"},
    {Result, "changeVideoOffMode", R"({"pid": "me", "mode": true})", "acceptChangeVideoOffMode",
     its<&LiveChangeUserStatusOrderData::pid>, "\"me\""},
    {Result, "getSceneNumberForRecording", "[1]", "acceptSceneNumberForRecording", itself, "[1]"},
    {Result, "setFmleScreenName", R"([true, "e", "Stage"])", "acceptResultSetFmleScreenName",
     its<&FMLESetScreenNameResult::screenName>, "\"Stage\""},
    {Result, "rejectRequestToBePresenter", "[1]", "successRejectRequestToBePresenter", itself, "[1]"},
    {Result, "getCurrentMovieStatus", "[\"m\",16]", "successGetCurrentMovieStatus", itself, "[\"m\",16]"},

    {Broadcast, "addChatMessage", R"([{"message": "a"}, {"message": "b"}, {}])", "addChatMessage",
     its<&RemoteChatMessageCollection::collection>, "3 items"},
    {Broadcast, "addUser", ANN, "willAddUser addUser", its<&RemoteUserStatusData::pid>, "\"ann\""},
    {Broadcast, "readySpeaker", ANN, "readySpeaker", its<&RemoteUserStatusData::pid>, "\"ann\""},
    {Broadcast, "setPresentationChairman", ANN, "willSetPresentationChairman setPresentationChairman",
     its<&RemoteUserStatusData::pid>, "\"ann\""},
    {Broadcast, "changeActiveSharingClient", R"({"activation": false, "sharingKey": "k"})", "changeActiveSharingClient",
     its<&DesktopSharingStatusData::key>, "\"\""},
    {Broadcast, "changeProhibitChatList", R"({"mode": "add"})", "changeProhibitChatList", its<&ProhibitChatData::mode>,
     "\"add\""},
    {Broadcast, "onChangeRoomStatus", SLOTS, "onChangeRoomStatus", its<&LiveRemoteRoomStatusData::selectedResearchKey>,
     "\"key\""},
    {Broadcast, "onNotice", R"({"mess": "Hello"})", "onNotice", its<&MessageData::message>, "\"Hello\""},
    {Broadcast, "openOpinionData", R"({"NO": 1})", "openOpinionData", its<&QuickEnqueteGraphData::source>, "1 items"},
    {Broadcast, "setOpinionaireStatus", R"({"number": 3, "isReceive": true, "openedOpinion": {"1": 1}})",
     "setOpinionaireStatus", its<&QuickEnqueteStatusData::isReceiving>, "true"},
    {BroadcastAbout, "setAway", R"({"pid": "ann", "mode": true})", "willSetAway setAway",
     its<&RemoteUserEventData::targetUserName>, "\"7\""},
    {BroadcastAbout, "setMute", R"({"pid": "ann", "mode": true})", "setMute", its<&RemoteUserEventData::targetPid>,
     "\"ann\""},
    {BroadcastAbout, "updateVideoOffMode", R"({"pid": "ann", "mode": true})",
     "willUpdateVideoOffMode updateVideoOffMode", its<&RemoteUserEventData::mode>, "true"},
    {BroadcastAbout, "noticeReconvertPresenterStream", R"({"mode": true})", "noticeReconvertPresenterStream",
     its<&RemoteUserEventData::mode>, "true"},
    {Broadcast, "noticeRecommendEdge", R"({"recommend": [["10.0.0.1", 1]]})", "noticeRecommendEdge",
     its<&LiveCdnTroubleInfo::recommendEdges>, "1 items"},
    {Broadcast, "updateAwayModeOfPresenter", R"(["ann", true])",
     "willUpdateAwayModeOfPresenter updateAwayModeOfPresenter", its<&LiveVideoSourceChangePropertyData::newMode>,
     "true"},
    {Broadcast, "updateVideoOffModeOfPresenter", R"(["ann", true])",
     "willUpdateVideoOffModeOfPresenter updateVideoOffModeOfPresenter",
     its<&LiveVideoSourceChangePropertyData::newMode>, "true"},
    {Broadcast, "updateAudioOffModeOfPresenter", R"(["ann", true])", "updateAudioOffModeOfPresenter",
     its<&LiveVideoSourceChangePropertyData::pid>, "\"ann\""},
    {Broadcast, "noticeStartReadyChangePresenterVideoSource", "[" ANN ", true]",
     "noticeStartReadyChangePresenterVideoSource", its<&LiveStreamConvertStatusData::isForced>, "true"},
    {Broadcast, "noticeCompleteReadyChangePresenterVideoSource", "[" ANN ", true]",
     "noticeCompleteReadyChangePresenterVideoSource",
     [](const Value& value) { return value.toObject<LiveStreamConvertStatusData>()->presenterData->pid; }, "ann"},
    {Broadcast, "noticeErrorReadyChangePresenterVideoSource", R"(["ann", [true, "Stage"], true])",
     "noticeErrorReadyChangePresenterVideoSource", its<&LiveChangePresenterVideoSourceOrderData::fmleModifiedName>,
     "\"Stage\""},
    {Broadcast, "alertDisruptionPresenter", "[\"ann\"]", "alertDisruptionPresenter",
     its<&AlertDisruptionPresenterData::targetPid>, "\"ann\""},
    {Broadcast, "warningDisruptionPresenter", "[\"ann\"]", "warningDisruptionPresenter",
     its<&AlertDisruptionPresenterData::targetPid>, "\"ann\""},
    {Broadcast, "recoverDisruptionPresenter", "[\"ann\"]", "recoverDisruptionPresenter",
     its<&AlertDisruptionPresenterData::targetPid>, "\"ann\""},
    {Broadcast, "changePresenterVideoAvatarStatus", R"({"type": 3, "image": "i"})", "changePresenterVideoAvatarStatus",
     its<&VideoAvatarData::type>, "3"},
    {Broadcast, "changeMovieStatus", "[\"m\",16,0]", "willChangeMovieStatus changeMovieStatus", itself,
     "[[\"m\",16,0]]"},
    {Broadcast, "setNewFmleOrigin", R"({"id":"e"})", "setNewFmleOrigin", itself, R"({"id":"e"})"},
    {Broadcast, "noticeClearDeprecatedEdge", nullptr, "noticeClearDeprecatedEdge", itself, "{}"},

    {Broadcast, "acceptProhibitEntryList", "\"t\"", "acceptProhibitEntryList", itself, "\"t\""},
    {Broadcast, "disagreedStartRemark", "\"t\"", "disagreedStartRemark", itself, "\"t\""},
    {Broadcast, "noticeStartResearch", "\"t\"", "noticeStartResearch", itself, "\"t\""},
    {Broadcast, "noticeStopResearch", "\"t\"", "noticeStopResearch", itself, "\"t\""},
    {Broadcast, "removeSpeaker", "\"t\"", "removeSpeaker", itself, "\"t\""},
    {Broadcast, "removeUser", nullptr, "removeUser", itself, "\"\""},
    {Broadcast, "keepAliveWhiteboardServer", "\"t\"", "keepAliveWhiteboardServer", itself, "\"t\""},
    {Broadcast, "getOpinionDataLength", "\"12\"", "getOpinionDataLength", itself, "12"},
    {Broadcast, "getWaitingUsersLength", nullptr, "getWaitingUsersLength", itself, "0"},
    {Broadcast, "onDeleteFile", "2", "onDeleteFile", itself, "2"},
    {Broadcast, "setMeetingTime", "2", "setMeetingTime", itself, "2"},
    {Broadcast, "changeOpenOpinionaireStatus", "1", "changeOpenOpinionaireStatus", itself, "true"},
    {Broadcast, "recNotice", "true", "recNotice", itself, "true"},
    {Broadcast, "cancelRemark", nullptr, "cancelRemark", itself, ""},
    {Broadcast, "endFmlePublishing", nullptr, "endFmlePublishing", itself, ""},
    {Broadcast, "endSeminar", "\"t\"", "willEndSeminar endSeminar", itself, "\"t\""},
    {Broadcast, "exceptionalLogout", nullptr, "exceptionalLogout", itself, ""},
    {Broadcast, "failedPublishFromFmle", "\"t\"", "failedPublishFromFmle", itself, "\"t\""},
    {Broadcast, "onStartPublishPresenter", nullptr, "onStartPublishPresenter", itself, ""},
    {Broadcast, "onEndPublishPresenter", nullptr, "onEndPublishPresenter", itself, ""},
    {Broadcast, "onUpFile", R"({"name":"n"})", "onUpFile", itself, R"({"name":"n"})"},

    {BroadcastAbout, "receiveDrawInit", R"({"data": [[2, 0, 50], [10, 20]]})", "receiveDrawInit",
     its<&LineInitData::point>, "[10,20]"},
    {BroadcastAbout, "receiveDrawPoint", R"({"data": [[1, 2], [3, 4]]})", "receiveDrawPoint",
     its<&LineDrawsData::points>, "2 items"},
    {BroadcastAbout, "receiveMaterialData", R"({"type": 6, "xPos": 1, "yPos": 2})", "receiveMaterialData",
     its<&ShapeDrawData::point>, "[1,2]"},
    {BroadcastAbout, "receiveSetText", R"({"text": "Hello"})", "receiveSetText", its<&TextDrawData::text>, "\"Hello\""},
    {BroadcastAbout, "receiveMousePoint", R"({"data": [1, 2]})", "receiveMousePoint", its<&PointerDrawData::point>,
     "[1,2]"},
    {BroadcastAbout, "receiveMouseShow", R"({"data": "false"})", "receiveMouseShow", its<&PointerInitData::mode>,
     "true"},
    {BroadcastAbout, "receiveMovePoint", "[10,20]", "receiveMovePoint", its<&WhiteboardEventData::id>, "7"},
    {BroadcastAbout, "receiveScale", "[200,100]", "receiveScale", its<&ScaleData::scale>, "200"},
    {BroadcastAbout, "receivePlayFromPosition", R"({"step": 2, "position": 0.5})", "receivePlayFromPosition",
     its<&AnimationPlayFromPositionData::position>, "0.5"},
    {BroadcastAbout, "receiveChangePage", R"({"newPage": 3, "scale": [[200, 100], [5, 6]], "large": )" PAGE "}",
     "receiveChangePage", its<&ChangePageFixData::centerPoint>, "[5,6]"},
    {BroadcastAbout, "receiveCreateNewPage", R"({"newPage": 3, "data": )" PAGE "}", "receiveCreateNewPage",
     its<&CreatePageFixData::index>, "3"},
    {BroadcastAbout, "receiveDeletePage", R"({"deletePage": [1, 2], "page": 0})", "receiveDeletePage",
     its<&DeletePageFixData::deleteTargetIndexes>, "2 items"},
    {BroadcastAbout, "receiveBookData", R"({"data": []})", "receiveBookData", its<&AllBookFixData::bookDatas>,
     "0 items"},
    {BroadcastAbout, "receiveDeleteAllPage", "4", "receiveDeleteAllPage", itself, "4"},
    {BroadcastAbout, "receivePauseAtPosition", "0.5", "receivePauseAtPosition", itself, "0.5"},
    {BroadcastAbout, "receivePauseAtStepEnd", "4", "receivePauseAtStepEnd", itself, "4"},
    {BroadcastAbout, "receivePlayFromStep", "4", "receivePlayFromStep", itself, "4"},
    {BroadcastAbout, "receiveClearPage", "4", "receiveClearPage", itself, "4"},
    {BroadcastAbout, "receiveUndo", "4", "receiveUndo", itself, "4"},
    {BroadcastAbout, "receiveSetImageLoadingFlag", "\"doc\"", "receiveSetImageLoadingFlag", itself, "true"},
    {BroadcastAbout, "receiveSetOriginalImage", "\"a.png\"", "receiveSetOriginalImage", itself, "\"a.png\""},
    {BroadcastAbout, "receiveSetSwfImagePath", "\"a\"", "receiveSetSwfImagePath", itself, "\"a\""},
    {BroadcastAbout, "receivePauseAnimation", nullptr, "receivePauseAnimation", itself, ""},
};

// Connects both entrances for messages, the connections and the communication stream, to the
// dispatcher that the tests listen to. The members are there before SetUp() runs, so the three
// connections already stand when it attaches listeners to them.
class RemoteMessagesTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // Each connection gets a listener of its own; without it, calls from that server would
        // have no handler and make no event.
        for (const std::uint32_t id : {Center, Board, Relay})
            dispatcher->addNetConnectionEventListener(
                make<LiveNetConnectionEventListener>(LiveServerConnectionManager::getInstanceOf(id)));
        // Broadcasts do not come as calls on a connection but on this stream, so they need their
        // own receiver, the same one that other tests call directly.
        LiveCommunicationStream::getCommunicationStream(Center, servers.streamName)
            ->setClient(LiveCommunicationStreamListener::getInstance());
        // The server sends a broadcast to those who play the stream. One sent before the client is
        // among them would be lost, and the first broadcast row would wait in vain. If this fails,
        // the test's body does not run.
        ASSERT_TRUE(waitFor([&] { return !servers.room.stream(servers.streamName).players().empty(); }));
    }

    void listenTo(const QStringList& types)
    {
        for (const QString& type : types) {
            // Listeners stay for the whole test, and many rows share a type. A second listener for
            // it would note each event twice and spoil the comparison with the expected list.
            if (known.contains(type))
                continue;
            known.append(type);
            // Keeps the value next to the type, because heard stores only text. Each event
            // overwrites value, so it belongs to the latest one.
            heard.listenTo(*dispatcher, {type}, [this](const Event& event) {
                value = event.value();
                return event.type();
            });
        }
    }

    // Takes one of three ways to the client: a broadcast on the stream, the answer to a call that
    // the client makes, or a call by the server. It returns without waiting for the effect; that
    // is left to the caller.
    void send(const Row& row)
    {
        const Value argument = row.argument ? json::parse(row.argument) : Value();
        if (row.source >= Broadcast) {
            Value message = Value::record({{"method", row.method}});
            // The key is left out, not set to null, when the row has no argument, since readers
            // may treat the two differently.
            if (row.argument)
                message.set(u"result"_s, argument);
            // A number on purpose: the receivers differ in what they make of it.
            // WhiteboardEventData::id shows 7, RemoteUserEventData::targetUserName the text "7".
            if (row.source == BroadcastAbout)
                message.set(u"uid"_s, 7);
            servers.broadcast(message);
        } else if (row.source == Result) {
            // The answer is copied into the function, because the server runs it when the call
            // arrives, which can be after send() has returned. Setting the method replaces an
            // earlier one of that name, so the second getRoomStatus row gets its own answer.
            servers.room.setMethod(row.method, [=](auto&, auto&) { return argument; });
            // The client makes the call itself; the event then comes from the answer, not from a
            // message the server thought of.
            LiveServerConnectionManager::center()->calling(row.method);
        } else {
            // Here the source is the id of a connection, and LiveServers looks up the peer by it.
            servers.call(row.source, row.method, argument);
        }
    }

    testing::LiveServers servers;
    std::shared_ptr<LiveRemoteEventDispatcher> dispatcher = LiveRemoteEventDispatcher::getInstance();
    QStringList known;
    testing::Heard heard;
    Value value;
};

TEST_F(RemoteMessagesTest, becomeTheirEvents)
{
    for (const Row& row : rows) {
        SCOPED_TRACE(row.method);
        // Splitting at the blanks keeps the order, so "willSetAway setAway" demands the
        // announcement before the change.
        const QStringList events = QString::fromLatin1(row.events).split(u' ');
        listenTo(events);
        // Has to happen before send(), as the events may arrive at any time after it. Listeners of
        // earlier rows are still active, so an event of theirs that comes along unexpectedly makes
        // the comparison fail.
        heard.clear();
        send(row);
        // Waiting for at least the expected number lets a row with too many events fail at the
        // comparison, where the difference can be seen. When events are missing the test stops,
        // because a late one would be counted for the next row.
        ASSERT_TRUE(waitFor([&] { return heard.size() >= events.size(); }));
        EXPECT_EQ(heard, events);
        EXPECT_EQ(row.look(value), QString::fromUtf8(row.expected));
    }
}

/// Whoever adds a message gets this test with it.
TEST_F(RemoteMessagesTest, areUnderstoodAsTheTableGivesThem)
{
    using Sender = testing::RoomMessage::Sender;
    // Translates the senders of the shared table into the ways that send() knows. at() throws for
    // a sender without an entry, so a new one has to be added here.
    const std::map<Sender, Source> sources = {{Sender::News, Broadcast},   {Sender::Drawing, BroadcastAbout},
                                              {Sender::Center, Center},    {Sender::Answer, Result},
                                              {Sender::Whiteboard, Board}, {Sender::Relay, Relay}};
    for (const auto& message : testing::roomMessages()) {
        SCOPED_TRACE(message.method);
        const QString event = QString::fromLatin1(message.eventType);
        // A message without an event type leaves nothing to wait for.
        if (event.isEmpty())
            continue;
        listenTo({event});
        heard.clear();
        // The fields left out become null. That is enough, because send() reads just the source,
        // the method and the argument.
        send({sources.at(message.sender), message.method, message.json});
        // Asks only that the named event is among those heard. Others may come too, since earlier
        // messages have left their listeners behind; the exact lists are the concern of the test
        // above.
        ASSERT_TRUE(waitFor([&] { return heard.contains(event); }));
        // The comparison works both ways: a reader that starts with "record<" must deliver an
        // object, and any other must not. An example that such a reader cannot use would make an
        // event without an object and fail here.
        const bool isRecord = QByteArrayView(message.reader).startsWith("record<");
        EXPECT_EQ(value.toObject<Object>() != nullptr, isRecord) << "its reader refuses the table's example";
    }
}

TEST_F(RemoteMessagesTest, failedCallsMakeNoEvent)
{
    // Both types are listened to, as the absence of the first proves something only if it would
    // have been heard.
    listenTo({u"onChangeRoomStatus"_s, u"getAudienceUsersLength"_s});
    servers.room.setMethod("getRoomStatus", [](auto&, auto&) -> Value { throw service::Refusal({}); });
    // Called directly, since send() would replace the refusing method with one that answers.
    LiveServerConnectionManager::center()->calling("getRoomStatus");
    // Serves as an end mark. It follows the refused call on the same connection, so once its event
    // is there, the refusal has been dealt with; an event made from it would stand first in heard.
    send({Result, "getAudienceUsersLength", "[1]"});
    ASSERT_TRUE(waitFor([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, QStringList(u"getAudienceUsersLength"_s)) << "not a status with every permission off";
}

TEST_F(RemoteMessagesTest, reachModelsOnceHoweverManySeminarsThereWere)
{
    QString unhandled;
    const auto observer = make<Object>();
    // Is told the name of a method that the server called and nobody handles, which makes the lack
    // of a listener something the test can wait for.
    NotificationCenter::getDefaultCenter()->addObserver(
        {observer.get(), [&](const Notification& call) { unhandled = call.userInfo["methodName"].toText(); }},
        ServerConnectionProxy::HANDLER_IS_UNDEFINED);
    // Removes the listeners that SetUp() attached through the dispatcher. This must come before
    // the first listenTo(): known would keep the types while their listeners were gone, and they
    // would not be added again.
    dispatcher->allRemoveEventListener();
    send({Center, "removeHost"});
    ASSERT_TRUE(waitFor([&] { return !unhandled.isEmpty(); })) << "nothing is left of the last seminar";

    const auto center = make<LiveNetConnectionEventListener>(LiveServerConnectionManager::center());
    dispatcher->addNetConnectionEventListener(center);
    // Adding the same listener twice must count once. If it counted twice, the single removeHost
    // below would be heard as two events.
    dispatcher->addNetConnectionEventListener(center);
    listenTo({u"removeHost"_s, u"addHost"_s});
    send({Center, "removeHost"});
    // Marks the end again: it is sent after removeHost on the same connection, so by the time it
    // is heard, a repeated removeHost would already be in the list.
    send({Center, "addHost"});
    ASSERT_TRUE(waitFor([&] { return heard.contains(u"addHost"_s); }));
    // Comparing the whole list shows a double event, which contains() would let pass.
    EXPECT_EQ(heard, QStringList({u"removeHost"_s, u"addHost"_s}));
}

}  // namespace
}  // namespace aulivo
