#pragma once

#include "business/LiveRoomModel.h"
#include "business/chat/TextChatStatusPropertyChangeEvent.h"
#include "data/ObservableRecord.h"
#include "data/chat/ProhibitChatListData.h"

namespace aulivo {

class RemoteEvent;

/// Who may chat in the live seminar: whether the audience may at all, whether only hosts see what it writes, and who is
/// banned. The last are told by TextChatProhibitUserEvents, too.
class LiveTextChatStatusManager final
    : public LiveRoomModel<LiveTextChatStatusManager,
                           ObservableRecord<TextChatStatusPropertyChangeEvent, ComponentModel>> {
    using Changed = TextChatStatusPropertyChangeEvent;

public:
    using List = std::vector<std::shared_ptr<ProhibitChatData>>;

    using LiveRoomModel::LiveRoomModel;

    void setEventListeners();  ///< until then it hears nothing of bans
    void removeEventListeners();
    void reset();  ///< as before a seminar; tells nobody

    Property<bool> permitted{*this, "permitted", Changed::DID_UPDATE_PERMITTED};
    Property<bool> isClosed{*this, "isClosed", Changed::DID_UPDATE_CLOSED_MODE};
    [[nodiscard]] bool prohibited() const { return _prohibited(); }  ///< the own user

    [[nodiscard]] const List& prohibitedChatUserList() const { return _banned; }
    [[nodiscard]] bool isProhibit(const QString& pid) const;
    void setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& list);  ///< none: nobody

protected:
    void initialize() override;

private:
    void acceptList(RemoteEvent& event);
    void acceptChange(RemoteEvent& event);
    void setList(List list);
    void checkOwnBan();

    Property<bool> _prohibited{*this, "prohibited", Changed::DID_UPDATE_PROHIBITED};
    List _banned;
};

}  // namespace aulivo
