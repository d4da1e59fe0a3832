#pragma once

namespace aulivo {

/// What the view stack tells a screen.
class IQZStackableView {
public:
    virtual ~IQZStackableView() = default;

    virtual void willStackPush() = 0;
    virtual void didStackPush() = 0;
    virtual void willStackPop() = 0;
    virtual void didStackPop() = 0;
    virtual void stackPause() = 0;   ///< another screen covers it
    virtual void stackResume() = 0;  ///< it is the current screen again
};

}  // namespace aulivo
