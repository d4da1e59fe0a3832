#pragma once

#include "runtime/kit/CellRenderer.h"

namespace aulivo {

class LocalContentData;
class PushButton;
class QZLabel;
class SkinnableComponent;

/// A row of the history: kind, title, length and last day of a content, and the button that plays it at once.
class ContentsListCellRenderer final : public CellRenderer {
public:
    static constexpr double ROW_HEIGHT = 65;  ///< design units

protected:
    void initialize() override;
    void draw() override;

private:
    void drawGround();
    void showContent(const LocalContentData& content);
    void report(bool isDetailSkip);
    [[nodiscard]] std::shared_ptr<LocalContentData> content() const;

    std::shared_ptr<SkinnableComponent> _icon;
    std::shared_ptr<QZLabel> _title;
    std::shared_ptr<QZLabel> _duration;
    std::shared_ptr<QZLabel> _lastPlayDate;
    std::shared_ptr<PushButton> _viewingButton;
};

}  // namespace aulivo
