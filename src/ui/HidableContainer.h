#pragma once

#include "runtime/kit/PointerDrag.h"
#include "runtime/time/Timer.h"
#include "runtime/tween/Tween.h"
#include "ui/QZContainer.h"

namespace aulivo {

/// An overlay that hides by itself a while after it was shown or last touched.
class HidableContainer : public QZContainer {
public:
    explicit HidableContainer(bool forceShow = false) : _startsForced(forceShow) {}

    virtual void show();
    void hide();  ///< now, also in force-show mode
    void toggle() { isVisible() ? hide() : show(); }
    void delayedHide();
    void cancelDelayedHide();
    void setForceShowMode(bool force);  ///< true: it does not hide by itself

    virtual void didCompleteContentHideTweenHandler();  ///< the overlay has gone; overrides call their base
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] int delayTime() const { return static_cast<int>(_delayedHideTimer->delay()); }
    void setDelayTime(int ms) { _delayedHideTimer->setDelay(ms); }

    // How it comes and goes; set by derived overlays before the first use
    std::optional<Tween> showTweenOption;
    std::optional<Tween> hideTweenOption;

private:
    static constexpr int AUTO_HIDE_DEFAULE_MILLISEC = 3000;

    void stayWhileHeld();
    void hideNow();
    void onDelayOver();

    std::shared_ptr<Timer> _delayedHideTimer = make<Timer>(AUTO_HIDE_DEFAULE_MILLISEC, 1);
    std::shared_ptr<PointerDrag> _hold;  // a finger that came down here, wherever it has gone since
    bool _startsForced;
    bool _forceShowMode = false;
};

}  // namespace aulivo
