#pragma once

#include "runtime/kit/Component.h"

namespace aulivo {

/// How much of something is done.
class ProgressBar final : public Component {
public:
    ProgressBar(QRgb fill, QRgb border) : _fill(fill), _border(border) {}

    [[nodiscard]] double progress() const { return _progress; }
    void setProgress(double progress);  ///< held between 0.03 and 1: there is always a bar to see

protected:
    void draw() override;

private:
    static constexpr double LEAST = 0.03;

    QRgb _fill;
    QRgb _border;
    double _progress = LEAST;
};

}  // namespace aulivo
