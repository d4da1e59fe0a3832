#pragma once

#include "screens/GetInfoScreen.h"
#include "screens/contents/ContentsRoad.h"

namespace aulivo {

class LoginOndemandEvent;

/// The first step into a recording or a document. What fails is told, and leads back to the main menu.
class GetContentsInfoScreen final : public GetInfoScreen {
public:
    /// `skipDetail`: without the description. `overrideSessionData` is laid over the login's result.
    GetContentsInfoScreen(const ContentsRoad& road, bool skipDetail, Value overrideSessionData)
        : GetInfoScreen(road.infoCause),
          _road(road),
          _skipDetail(skipDetail),
          _overrideSessionData(std::move(overrideSessionData))
    {
    }

protected:
    void nApplicationBackButtonClickHandler() override;
    void login() override;
    void didNotAnswer(const AMFGetResultEvent& event) override;
    void endCalls() override;
    void goToNextScreen() override;

private:
    void didLogin();
    void didNotLogin(const LoginOndemandEvent& event);
    void fail(const QString& message);

    const ContentsRoad& _road;
    const bool _skipDetail;
    Value _overrideSessionData;
    std::shared_ptr<LoginOndemandAction> _login;
};

}  // namespace aulivo
