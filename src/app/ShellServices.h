#pragma once

#include "app/IProcessingScreen.h"
#include "runtime/event/EventHandler.h"

namespace aulivo {

/// What the root needs of the floors above the shell. The program brings both together.
class ShellServices : public Object {
public:
    // Screens, a new one at each call
    virtual std::shared_ptr<IProcessingScreen> processingScreen() = 0;
    virtual std::shared_ptr<QZScreen> mainScreen() = 0;
    virtual std::shared_ptr<QZScreen> contentsHistoryScreen() = 0;
    /// Where the road of an InvokeType begins; for any other text, the main menu.
    virtual std::shared_ptr<QZScreen> firstScreen(const QString& invokeType, bool skipDetail,
                                                  const Value& overrideSessionData) = 0;
    virtual std::shared_ptr<QZScreen> checkerScreen() = 0;  ///< checks the network with the user's own server
    virtual std::shared_ptr<Component> settingsButton() = 0;
    virtual std::shared_ptr<QZScreen> exitQuestionnaireScreen() = 0;  ///< of the live seminar just left, or none
    virtual std::shared_ptr<QZScreen> finishScreen(const QString& inductionUrl) = 0;

    // Sessions. Each ends whatever is running and then calls back, perhaps at once
    virtual void disconnectLive(const Callback<void()>& done) = 0;
    virtual void disconnectOndemand(const Callback<void()>& done) = 0;
    virtual void resetDevices() = 0;  ///< forgets which camera and microphone were chosen, and the leave to use them
    virtual void resetLayout() = 0;

    // The account
    virtual void startAccount() = 0;  ///< reads the stored account and keeps its login alive
    [[nodiscard]] virtual bool isLoggedIn() const = 0;
    virtual void followLogin(const EventHandler& changed) = 0;      ///< called after each login and logout
    virtual std::shared_ptr<QZScreen> accountContentsScreen() = 0;  ///< what the account has, a new screen at each call
};

}  // namespace aulivo
