#pragma once

#include "net/LiveServerConnectionManager.h"

namespace aulivo {

class RemoteEvent;

/// Asks the center server for the state of the room, one thing after another, so that everything is filled in the same
/// order each time. Dispatches an InitializeLiveActionEvent at each answer. An answer that never comes is waited for.
class InitializeLiveAction final : public EventSource {
public:
    void run();
    void destroy();  ///< waits for nothing any more

private:
    using Answered = void (InitializeLiveAction::*)(const Value& result);

    void ask(const QString& method, Answered next);
    void call(const QString& method, std::function<void()> stopWaiting);
    void stopWaiting();
    void received(const QString& eventType);

    // In this order
    void didReceiveProhibitChatList(const Value& result);
    void requestRandomPlayList();  ///< hosts only
    void didReceiveRandomPlayList(const Value& result);
    void requestQuickEnqueteStatus();
    void didReceiveQuickEnqueteStatus();
    void didReceiveRoomStatus(const Value& result);
    void didReceiveAudienceLength(const Value& result);
    void didReceiveRequestingRemarkLength(const Value& result);
    void requestCurrentSpeaker();
    void didReceiveCurrentSpeaker(const Value& result);
    void didReceiveCurrentPresenter(const ConnectionProxy::Arguments& arguments);

    std::shared_ptr<LiveServerConnectionManager> _center = LiveServerConnectionManager::center();
    std::function<void()> _stopWaiting;
    bool _isDestroyed = false;
};

}  // namespace aulivo
