/*
 * Declares the program's implementation of the shell's interface, through which the shell gets
 * screens and session actions without naming their classes.
 */
#pragma once

#include "app/ShellServices.h"
#include "program/SessionModels.h"

namespace aulivo {

/// Gives the shell what the floors above it offer.
class Services final : public ShellServices {
public:
    // Changes state of the whole process, not just of this object. main() makes it as an argument
    // for Aulivo, so the hooks are set before Aulivo's constructor runs.
    Services();

    std::shared_ptr<IProcessingScreen> processingScreen() override;
    std::shared_ptr<QZScreen> mainScreen() override;
    std::shared_ptr<QZScreen> contentsHistoryScreen() override;
    std::shared_ptr<QZScreen> firstScreen(const QString& invokeType, bool skipDetail,
                                          const Value& overrideSessionData) override;
    std::shared_ptr<QZScreen> checkerScreen() override;
    std::shared_ptr<Component> settingsButton() override;
    std::shared_ptr<QZScreen> exitQuestionnaireScreen() override;
    std::shared_ptr<QZScreen> finishScreen(const QString& inductionUrl) override;

    // Done is called on the event of completion, here and in the next method, which may be after
    // the call has returned.
    void disconnectLive(const Callback<void()>& done) override;
    void disconnectOndemand(const Callback<void()>& done) override;
    void resetDevices() override;
    void resetLayout() override;
    void startAccount() override;
    bool isLoggedIn() const override;
    void followLogin(const EventHandler& changed) override;
    std::shared_ptr<QZScreen> accountContentsScreen() override;
};

}  // namespace aulivo
