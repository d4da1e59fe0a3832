#pragma once

#include "screens/HeaderScreen.h"
#include "screens/goToMainScreen.h"

namespace aulivo {

class List;
class QidContentsManagerEvent;
class QidContentsStarter;
class QidHideSpinner;
class QidListClickEvent;

/// The contents of the account that is logged in, to look at or to start.
class QidListScreen final : public HeaderScreen {
public:
    QidListScreen();

    void willStackPop() override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] double widthBesideTitle() const override;
    void onClickRightButton() override { goToMainScreen(); }
    void nApplicationBackButtonClickHandler() override;

private:
    void requestList();
    void reload();
    void showList();
    void onListFailed(const QidContentsManagerEvent& event);
    void onRowClick(const QidListClickEvent& event);

    std::shared_ptr<PushButton> _reloadButton;
    std::shared_ptr<QZLabel> _emptyLabel;
    std::shared_ptr<List> _contentsList;
    std::shared_ptr<QidHideSpinner> _spinner;
    std::shared_ptr<QidContentsStarter> _starter;
};

}  // namespace aulivo
