#pragma once

#include "core/Notification.h"
#include "net/ProtocolCheckAction.h"
#include "ondemand/join/OndemandServerConnectionManager.h"

namespace aulivo {

class OndemandDefine;

/// The way into a recording: finds out how its servers can be reached, all at once, then connects to the CDN, if there
/// is one and it answers, and to the center application. Dispatches ConnectOndemandEvents and, when it failed, one
/// ConnectOndemandErrorEvent. One way in, one object.
class ConnectOndemandAction final : public EventSource {
public:
    static const InternedName nDidEndConnectOndemandAction;

    void run(const Value& loginArgument);
    void stop();  ///< without a word: nothing is opened after it, and what is being opened is closed

    [[nodiscard]] bool useCdn() const { return _useCdn; }  ///< nobody asks yet

private:
    using Server = std::shared_ptr<OndemandServerConnectionManager>;

    // The ways to the servers
    void begin(const std::shared_ptr<ProtocolCheckAction>& check,
               void (ConnectOndemandAction::*whenDone)(ProtocolCheckActionEvent&));
    void checkCdn();
    void didCheckCenter(ProtocolCheckActionEvent& event);
    void didCheckWhiteboard(ProtocolCheckActionEvent& event);
    void didCheckCdn(ProtocolCheckActionEvent& event);
    void finishCheck();

    // The connections
    void connectCdn();
    void didConnectCdn(ConnectionManagerEvent& event);
    void connectStreaming();
    void didConnectStreaming(ConnectionManagerEvent& event);
    void follow(const Server& server, void (ConnectOndemandAction::*outcome)(ConnectionManagerEvent&));
    void letGo();

    std::shared_ptr<OndemandDefine> _define;
    Value _loginArgument;
    std::vector<std::shared_ptr<ProtocolCheckAction>> _checks;
    int _checksLeft = 0;
    QStringList _failedCheckDomains;  // in the order in which they failed
    bool _useCdn = false;
    Server _connecting;  // none while nothing is being opened
};

}  // namespace aulivo
