#pragma once

#include "runtime/time/Pulse.h"
#include "ui/QZContainer.h"
#include "ui/QZLabel.h"

namespace aulivo {

/// A text behind a window of fixed width. One that is too long rests a while, then runs out to the left and starts
/// over.
class ScrollLabel final : public QZContainer {
public:
    ScrollLabel(std::shared_ptr<QZLabel> labelObj, std::shared_ptr<QZContainer> maskObj);

    void setIsScrollMode(bool on);  ///< off: a run under way ends, and none follows
    void setText(const QString& text);
    void setShowAreaSize(double width, double height);
    void setShowAreaWidth(double width);
    void destroy() override;

protected:
    void initialize() override;

private:
    static constexpr int pauseMs = 1500;
    static constexpr double unitsPerSecond = 50;

    [[nodiscard]] bool fits() const { return _maskObject->width() >= _labelBase->textWidth(); }
    void renewScroll();
    void prepareScroll();
    void startScroll();
    void finishScroll();

    std::shared_ptr<QZLabel> _labelBase;
    std::shared_ptr<QZContainer> _maskObject;
    std::shared_ptr<Pulse> _pauseTimer = make<Pulse>(pauseMs);
    bool _isScrollMode = false;
    bool _scrollIsUnderWay = false;
};

}  // namespace aulivo
