#pragma once

#include "runtime/kit/Component.h"

namespace aulivo {

/// Base of what the user touches. Has its natural size until it is given one of its own, for width and height apart.
class Control : public Component {
public:
    void setSize(double width, double height) override;
    void setEnabled(bool enabled) override;

protected:
    [[nodiscard]] virtual QSizeF naturalSize() const { return {0, 0}; }
    void fit();  ///< after a change of the natural size: takes it over and arranges

    virtual void arrange() {}    ///< puts all parts in their places; at each change of size
    virtual void showState() {}  ///< has the parts look as enabled, pressed or selected as the control is

private:
    bool _hasOwnWidth = false;
    bool _hasOwnHeight = false;
};

}  // namespace aulivo
