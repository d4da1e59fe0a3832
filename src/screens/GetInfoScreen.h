#pragma once

#include "app/ProcessingCauseType.h"
#include "screens/AbstractMobileScreen.h"
#include "screens/goToMainScreen.h"

namespace aulivo {

class AMFGetMobileVersionAction;
class AMFGetResultEvent;
class EnterPasswordContent;

/// The first step into a session, behind the busy overlay: asks the gateway whether this version may still be used,
/// then logs in, and asks for a password if there is one. Derived screens know the kind of session.
class GetInfoScreen : public AbstractMobileScreen {
public:
    void willStackPush() override;
    void willStackPop() override;
    void didStackPop() override;
    void destroy() override;

protected:
    /// `cause`: of the busy overlay.
    explicit GetInfoScreen(ProcessingCauseType cause) : cause(cause) {}
    void initialize() override;

    virtual void login() = 0;
    virtual void didNotAnswer(const AMFGetResultEvent& event) = 0;  ///< the gateway
    virtual void endCalls();                                        ///< of the gateway; overrides call their base
    virtual void goToNextScreen() = 0;

    [[nodiscard]] static QString gateway();  ///< with the session's key
    void showPasswordDialog(const std::shared_ptr<EnterPasswordContent>& dialog);
    void goOn();                                         ///< after a question took the place of overlay or dialog
    static void goToFirstScreen() { goToMainScreen(); }  ///< when there is no way on

    const ProcessingCauseType cause;

private:
    void getVersion();
    void didGetVersion(const AMFGetResultEvent& event);
    void didAskForUpdate(bool goesOn);
    void didEnterPassword();

    std::shared_ptr<AMFGetMobileVersionAction> _versionCall;
    std::shared_ptr<EnterPasswordContent> _passwordDialog;
};

}  // namespace aulivo
