#pragma once

#include "runtime/kit/CellRenderer.h"
#include "skins/SkinClassSet.h"

namespace aulivo {

class PushButton;
class QZLabel;
class SkinnableComponent;

/// A row about one content: its kind and title, the button that starts it, and below them what derived rows tell of it.
class ContentRow : public CellRenderer {
public:
    static constexpr double ROW_HEIGHT = 65;  ///< design units

protected:
    void initialize() override;
    void draw() override;

    /// Brings the row in line with its data, which is there.
    virtual void showContent() = 0;
    void show(const SkinClassSet& icon, const QString& title, const SkinClassSet& viewingButton);
    virtual void choose(bool isDetailSkip) = 0;  ///< the user has tapped the button (true) or the title

    /// A fact below the title, this far from the row's left edge.
    std::shared_ptr<QZLabel> addFact();
    void placeFact(QZLabel& fact, const QString& text, double left);
    [[nodiscard]] const std::shared_ptr<PushButton>& viewingButton() const { return _viewingButton; }

private:
    void drawGround();

    std::shared_ptr<SkinnableComponent> _icon;
    std::shared_ptr<QZLabel> _title;
    std::shared_ptr<PushButton> _viewingButton;
};

}  // namespace aulivo
