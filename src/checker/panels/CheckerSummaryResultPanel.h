/*
 * Declares a panel with one change method for each of three outcomes.
 */
#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

// Declarations are enough here, since the header uses these classes only through pointers and
// references.
class BaseResultContainer;
class GoodResultContainer;
class NgResultContainer;
class OkResultContainer;

/// What a check has come to, in a few words.
class CheckerSummaryResultPanel final : public CheckerPanel {
public:
    void changeGoodResultState();
    void changeOkResultState(const QStringList& suggestMessages);
    void changeNgResultState();

protected:
    void initialize() override;
    void fitParts() override;

private:
    void showResultConatiner(const BaseResultContainer& shown);

    // Holds the same three objects as the typed pointers below, so that loops can treat them
    // alike.
    std::vector<std::shared_ptr<BaseResultContainer>> _containers;
    std::shared_ptr<GoodResultContainer> _good;
    std::shared_ptr<OkResultContainer> _ok;
    std::shared_ptr<NgResultContainer> _ng;
};

}  // namespace aulivo
