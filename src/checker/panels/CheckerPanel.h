#pragma once

#include "app/Text.h"
#include "runtime/kit/Spacer.h"
#include "skins/SkinClassSet.h"
#include "ui/QZContainer.h"

namespace aulivo {

class PushButton;
class QZLabel;

/// Base of what the checker's screen shows below its title bar: texts and buttons, one below the other in the middle.
/// Buttons dispatch CheckerPanelEvents.
class CheckerPanel : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    // From top to bottom
    std::shared_ptr<QZLabel> addTitle(Text title, QRgb colour = 0x333333);
    std::shared_ptr<QZLabel> addText(Text text, QRgb colour = 0x333333);
    std::shared_ptr<PushButton> addButton(const SkinClassSet& skin, const QString& eventType);
    void addPicture(const SkinClassSet& skin);
    void addPart(const std::shared_ptr<Node>& part);

    /// Time to size the parts that go by the panel's size; its texts are wrapped by then.
    virtual void fitParts() {}
    [[nodiscard]] double textWidth() const;  ///< the longest line of text that fits
    [[nodiscard]] double heightLeftFor(const Component& part) const;

private:
    std::shared_ptr<QZLabel> addLabel(Text text, double designSize, QRgb colour);

    std::vector<std::shared_ptr<QZLabel>> _labels;
    std::shared_ptr<Component> _roomBelow = make<Spacer>(100);
};

}  // namespace aulivo
