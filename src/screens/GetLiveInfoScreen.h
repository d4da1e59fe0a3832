#pragma once

#include "app/Text.h"
#include "components/room/Confirmation.h"
#include "screens/AbstractMobileScreen.h"

namespace aulivo {

class AMFAction;
class AMFGetResultEvent;
class LiveEnterPasswordContent;

/// The first step into a live seminar: asks the gateway whether this version may still be used, logs in, and asks for
/// the room's password if it has one.
class GetLiveInfoScreen final : public AbstractMobileScreen {
public:
    /// `overrideSessionData` is laid over the login's result.
    explicit GetLiveInfoScreen(Value overrideSessionData) : _overrideSessionData(std::move(overrideSessionData)) {}

    void willStackPush() override;
    void willStackPop() override;
    void stackPause() override { removeAllObservers(); }
    void stackResume() override { willStackPush(); }
    void didStackPop() override;
    void destroy() override;

protected:
    void initialize() override;
    void nApplicationBackButtonClickHandler() override;

private:
    void getVersion();
    void didGetVersion(AMFGetResultEvent& event);
    void askForUpdate(const Value& version, bool mustUpdate);
    void login();
    void didLogin(AMFGetResultEvent& event);
    void didFail(AMFGetResultEvent& event);
    void fail(const QString& message);
    void endCall();
    [[nodiscard]] static QString gateway();

    void showPasswordDialog();
    void goToNextScreen();
    static void goToFirstScreen();

    Value _overrideSessionData;
    std::shared_ptr<AMFAction> _call;
    std::shared_ptr<LiveEnterPasswordContent> _passwordDialog;
    Confirmation _exitConfirm;
};

}  // namespace aulivo
