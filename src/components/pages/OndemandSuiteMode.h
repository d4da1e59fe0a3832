#pragma once

#include "components/pages/OndemandRoomPages.h"

namespace aulivo {

class SuiteViews;

/// On tablets everything is seen at once. While the presenter is small, its stream need not be large: the page tells
/// how far that may go with ResolutionLimitEvents.
class OndemandSuiteMode final : public OndemandRoomPages {
public:
    void enter(int playerLayout, bool isProtected) override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void showMovie() override;
    void leaveMovie() override;

private:
    void arrange();

    std::shared_ptr<SuiteViews> _views;
    bool _didChangeLayoutForMovie = false;
};

}  // namespace aulivo
