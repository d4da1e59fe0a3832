#pragma once

#include "components/pages/LiveRoomPages.h"

namespace aulivo {

class SuiteViews;

/// On tablets everything is seen at once.
class LiveSuiteMode final : public LiveRoomPages {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void requestLayout(std::uint32_t request) override;
    void movieStart() override;
    void movieTerminate() override;
    void removeLayoutManagerEvent() override;

private:
    void followLayout();
    void rememberLayout();

    std::shared_ptr<SuiteViews> _views;

    // A movie or shared desktop that is out of view changes the layout, and back when it is over
    int _beforeMovieLayout = 0;
    bool _didChangeLayoutForMovie = false;
};

}  // namespace aulivo
