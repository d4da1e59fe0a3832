#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

/// A container that fills the stage below the top margin.
class QZScreen : public QZContainer {
public:
    virtual void stackedAsPopup() {}  ///< another popup covers it
    virtual void reShowAsPopup() {}   ///< it is shown again

protected:
    void initialize() override;
    void onStageResize(double stageWidth, double stageHeight) override;
    [[nodiscard]] bool isStageNew() const override;
    void draw() override;
};

}  // namespace aulivo
