#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class PointerDrag;

/// A page of a phone's room. It follows a finger that moves sideways; thrown out, it asks for another page with a
/// ModeChangeableModeEvent. Who owns the pages shows one at a time.
class ModeChangeableBaseMode : public QZContainer {
public:
    [[nodiscard]] virtual bool isShowTarget() const { return true; }  ///< there is something to see

    [[nodiscard]] bool enableSwipe() const { return _enableSwipe; }
    void setEnableSwipe(bool enable);  ///< off: a page that is being moved goes back
    void letGo();                      ///< it stops where it is, whoever moves it

    void destroy() override;

protected:
    void initialize() override;

private:
    void press();
    void follow();
    void release();
    void slideTo(double x);

    bool _enableSwipe = false;
    bool _isDragged = false;
    bool _wasDragged = false;  // the click at the end of this touch means nothing
    double _pressedAt = 0;
    std::int64_t _pressTime = 0;
    std::shared_ptr<PointerDrag> _drag;
};

}  // namespace aulivo
