#pragma once

#include "skins/SkinClassSet.h"
#include "ui/QZContent.h"

namespace aulivo {

class SkinnableComponent;

/// A window of the client: a dark title bar with a title and a button at each end, over a dimmed screen. Phones have no
/// room to spare, so there it fills the screen, whatever size it is made with.
class AulivoContent : public QZContent {
public:
    explicit AulivoContent(const Options& options);

    void layout() override;
    void destroy() override;

protected:
    void createBackgroundChirdrens() override;
    void createChildrens() override;

    // What derived windows wear
    [[nodiscard]] virtual SkinClassSet bgSkinClass() const;
    [[nodiscard]] virtual SkinClassSet titleBarSkinClass() const;
    [[nodiscard]] virtual SkinClassSet titleBarLineSkinClass() const;
    [[nodiscard]] virtual SkinClassSet rightButtonSkinClass() const;
    [[nodiscard]] virtual SkinClassSet leftButtonSkinClass() const;

    [[nodiscard]] QPointF contentOriginalPosition() const override;

private:
    std::shared_ptr<SkinnableComponent> _bgSkin;
    std::shared_ptr<SkinnableComponent> _titleBarSkin;
    std::shared_ptr<SkinnableComponent> _titleBarLineSkin;
};

}  // namespace aulivo
