#pragma once

#include "runtime/kit/Label.h"

namespace aulivo {

/// The client's text label: bold, in the application's font and the device's scale, as large as its text and some
/// padding.
class QZLabel : public Label {
public:
    [[nodiscard]] bool bold() const { return format().bold; }
    void setBold(bool bold);

    [[nodiscard]] double widthPadding() const { return _widthPadding; }
    void setWidthPadding(double padding);
    [[nodiscard]] double heightPadding() const { return _heightPadding; }
    void setHeightPadding(double padding);

    /// Takes as much of this room as its text needs, and keeps it whatever the layout around it wants.
    void settleWithin(double width, double height);
    /// Breaks lines that are longer than this; shorter texts keep their own width.
    void wrapWithin(double width);
    /// Shows as much of a line as there is room for; "…" stands for the rest.
    void setTextWithin(const QString& text, double width);
    /// How far below the label's top the middle of its text is. What stands beside the text goes by that, as there is
    /// more room above it than below.
    [[nodiscard]] double textMiddle() const;
    void updateSize() override;

protected:
    void initialize() override;
    void placeTextField() override;

private:
    double _widthPadding = 0;
    double _heightPadding = 0;
};

}  // namespace aulivo
