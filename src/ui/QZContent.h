#pragma once

#include "runtime/kit/PushButton.h"
#include "ui/QZLabel.h"
#include "ui/QZScreen.h"

namespace aulivo {

/// A titled panel in the middle of a dimmed screen. Derived windows fill its body and give its title bar a height.
class QZContent : public QZScreen {
public:
    struct Options {
        double size = 1;  ///< share of the screen, unless both fixed lengths are given
        double fixedWidth = -1;
        double fixedHeight = -1;
        bool rightButtonVisible = false;
        bool leftButtonVisible = false;
    };

    explicit QZContent(const Options& options);

    [[nodiscard]] QString title() const { return titleLabel->text(); }
    void setTitle(const QString& title);
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    virtual void createBackgroundChirdrens();
    virtual void createChildrens();
    void draw() override;

    virtual void onClickRightButton() {}
    virtual void onClickLeftButton() {}

    /// Where the content below the title bar begins.
    [[nodiscard]] virtual QPointF contentOriginalPosition() const;

    double viewScale;
    double contentWidth;
    double contentHeight;
    std::shared_ptr<QZContainer> bodyBackground;
    std::shared_ptr<QZContainer> titleBarContent;
    std::shared_ptr<QZLabel> titleLabel;
    std::shared_ptr<PushButton> rightButton;
    std::shared_ptr<PushButton> leftButton;

private:
    void placeBody();
    void placeTitle();

    Options _options;
};

}  // namespace aulivo
