#pragma once

#include "core/gateway/AMFGetSessionKeyAction.h"
#include "screens/HeaderScreen.h"
#include "screens/goToMainScreen.h"

namespace aulivo {

class AMFGetResultEvent;
class ContentsListClickEvent;
class ContentsListComponent;
class LocalContentData;

/// The recordings and documents that were opened on this device, to open them again.
class ContentsHistoryScreen : public HeaderScreen {
public:
    ContentsHistoryScreen();

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    void onClickRightButton() override { goToMainScreen(); }
    void nApplicationBackButtonClickHandler() override { goToMainScreen(); }

private:
    [[nodiscard]] static std::vector<std::shared_ptr<LocalContentData>> createContentsList();
    void rowClickHandler(const ContentsListClickEvent& event);
    void invokeProcess(const Value& answer, bool isDetailSkip);
    void endCall();

    std::shared_ptr<ContentsListComponent> _contentsList;  // none without rows
    std::shared_ptr<QZLabel> _noHistoryLabel;              // none with rows
    std::shared_ptr<AMFGetSessionKeyAction> _action = make<AMFGetSessionKeyAction>();
};

}  // namespace aulivo
