#pragma once

#include "runtime/kit/PushButton.h"

namespace aulivo {

/// Leads to the page before or behind. While there is none it is pale, and still keeps touches from the page below.
class DocumentChangePageButton final : public PushButton {
public:
    explicit DocumentChangePageButton(bool isNextButton) : _isNext(isNextButton) {}

    void setHasPage(bool hasPage);

protected:
    void initialize() override;

private:
    void applySkin();
    void filterClick(Event& event);

    const bool _isNext;
    bool _hasPage = true;
    double _lastClick = -MIN_CLICK_INTERVAL;
    static constexpr double MIN_CLICK_INTERVAL = 500;
};

}  // namespace aulivo
