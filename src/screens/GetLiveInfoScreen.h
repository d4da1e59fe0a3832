/*
 * Declares the live seminar's form of the session entry, filling in the login, the failure and the
 * way on that the base leaves open. Pausing drops the observers, and resuming starts the whole
 * sequence again from the room's reset and the version check.
 */
#pragma once

#include "app/Confirmation.h"
#include "screens/GetInfoScreen.h"

namespace aulivo {

class AMFServiceLoginAction;

/// The first step into a live seminar.
class GetLiveInfoScreen final : public GetInfoScreen {
public:
    /// `overrideSessionData` is laid over the login's result.
    explicit GetLiveInfoScreen(Value overrideSessionData)
        : GetInfoScreen(ProcessingCauseType::GET_LIVE_INFO), _overrideSessionData(std::move(overrideSessionData))
    {
    }

    void willStackPush() override;
    void stackPause() override { removeAllObservers(); }
    void stackResume() override { willStackPush(); }
    void destroy() override;

protected:
    void nApplicationBackButtonClickHandler() override;
    void login() override;
    void didNotAnswer(const AMFGetResultEvent& event) override;
    void endCalls() override;
    void goToNextScreen() override;

private:
    void didLogin(const AMFGetResultEvent& event);
    void fail(const QString& message);

    // Kept after use, because a resume logs in again and lays it over the new result.
    Value _overrideSessionData;
    std::shared_ptr<AMFServiceLoginAction> _login;
    Confirmation _exitConfirm;
};

}  // namespace aulivo
