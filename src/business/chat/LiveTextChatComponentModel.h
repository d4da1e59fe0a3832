#pragma once

#include "business/LiveRoomModel.h"
#include "business/chat/TextChatComponentModel.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class AMFGetChatLogAction;
class AMFGetResultEvent;
class LiveCore;
class LiveCoreEvent;
class LiveTextChatStatusManager;
class RemoteEvent;

/// The chat of the live seminar: takes the messages that the own user may see and sends those that the user writes.
/// Dispatches LiveTextChatSendErrorEvents and ChatListEvents, too, and passes on the changes of the chat's status.
class LiveTextChatComponentModel final : public LiveRoomModel<LiveTextChatComponentModel, TextChatComponentModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    struct Receiver {
        QString name;
        QString pid;
    };
    /// Without a receiver the message goes to all; a colour below 0 is none. No window offers either yet.
    void sendChatMessage(const QString& message, const QString& senderName, const QString& senderPid,
                         const Receiver& receiver = {}, bool asHost = false, int color = -1);

    [[nodiscard]] bool permitted() const;   ///< the audience may chat
    [[nodiscard]] bool isClosed() const;    ///< only hosts see what the audience writes
    [[nodiscard]] bool prohibited() const;  ///< the own user is banned
    [[nodiscard]] bool isProhibit(const QString& pid) const;

    /// Ignored while an answer is awaited. No view asks for it yet: the room opens the log's web page.
    void getChatLog(const QString& targetPid);

    void destroy() override;

protected:
    void initialize() override;
    [[nodiscard]] bool checkChatMessageAcceptPermission(const ChatMessageData& message) const override;

private:
    void takeSettings();
    void didAddChatMessage(RemoteEvent& event);
    void didCallWhileDisconnecting(LiveCoreEvent& event);
    void didGetChatLog(AMFGetResultEvent& event);
    void didNotGetChatLog();

    std::shared_ptr<LiveTextChatStatusManager> _status;
    std::shared_ptr<LiveCore> _core;
    double _repeatWaitSeconds = 0;
    std::shared_ptr<Timer> _repeatWait;
    std::shared_ptr<AMFGetChatLogAction> _chatLog;  // while its answer is awaited
};

}  // namespace aulivo
