#pragma once

#include "runtime/display/Graphics.h"
#include "ui/IQZModalView.h"
#include "ui/IQZPopoverView.h"
#include "ui/IQZScrollContent.h"
#include "ui/IQZStackableView.h"
#include "ui/QZContainerBase.h"
#include "ui/QZContainerHost.h"

namespace aulivo {

/// A container with a drawn background and optional clipping, that follows the stage's size. Its hooks tell it what the
/// application object does with it.
class QZContainer : public QZContainerBase,
                    public IQZStackableView,
                    public IQZModalView,
                    public IQZPopoverView,
                    public IQZScrollContent {
public:
    static bool isMobile;  ///< which application object containers follow; fixed before the first of them is made

    void setBackground(QRgb colour, double opacity = 1);  ///< an even one, shown from now on
    // Or in detail: a gradient, an even fill with one colour; sizes in design units
    void setBackgroundVisible(bool visible);
    [[nodiscard]] bool backgroundVisible() const { return _backgroundView->isVisible(); }
    void setBackgroundColors(const std::vector<QRgb>& colours);   ///< none: white
    void setBackgroundAlphas(const std::vector<double>& alphas);  ///< of another count than the colours: all 1
    void setBackgroundBorder(double weight, QRgb colour, double alpha = 1);
    void setBackgroundCornerRadius(double radius);
    // All gradients run evenly from top to bottom yet
    void setBackgroundRatios(const std::vector<double>& ratios);  ///< 0 to 255; of another count: evenly spread
    void setBackgroundDegree(double degree);                      ///< at 90 the first colour is on top
    void setBackgroundGradientType(Gradient::Type type);

    [[nodiscard]] bool useClippping() const { return _useClippping; }
    void setUseClippping(bool use);  ///< to the container's own box, from the next layout on
    [[nodiscard]] bool autoScrollSize() const override { return _autoScrollSize; }
    void setAutoScrollSize(bool automatic) override { _autoScrollSize = automatic; }

    void setVisible(bool visible) override;
    void layout() override;
    void destroy() override;           ///< overrides call it last
    virtual void removeAllChildren();  ///< but for the background

    void willStackPush() override {}
    void didStackPush() override {}
    void willStackPop() override {}
    void didStackPop() override {}
    void stackPause() override {}
    void stackResume() override {}
    void willModal() override {}
    void didModal() override {}
    void willCloseModal() override {}
    void didCloseModal() override {}
    void willPopover() override {}
    void didPopover() override {}
    void willClosePopover() override {}
    void didClosePopover() override {}

protected:
    void initialize() override;
    void onAdded() override;
    virtual void onStageResize(double stageWidth, double stageHeight);
    virtual void drawBackground();
    [[nodiscard]] bool isStageNew() const override { return _laidOutFor != surroundings(); }

    [[nodiscard]] std::shared_ptr<QZContainerHost> app() const { return _app.lock(); }  ///< none at the very end
    [[nodiscard]] const std::shared_ptr<Component>& backgroundView() const { return _backgroundView; }

private:
    /// Where it is shown, or would be.
    struct Surroundings {
        const Stage* stage = nullptr;
        QSizeF size;
        bool operator==(const Surroundings&) const = default;
    };

    void followStage();
    [[nodiscard]] Surroundings surroundings() const;

    std::weak_ptr<QZContainerHost> _app;  // it holds the layers, and so every view
    std::shared_ptr<Component> _backgroundView = make<Component>();
    std::vector<QRgb> _backgroundColors{0xFFFFFF};
    std::vector<double> _backgroundAlphas{1};
    std::vector<double> _backgroundRatios;
    double _backgroundDegree = 90;
    Gradient::Type _gradientType = Gradient::Type::Linear;
    double _borderWeight = 0;
    QRgb _borderColor = 0xFFFFFF;
    double _borderAlpha = 0;
    double _cornerRadius = 0;
    bool _useClippping = false;
    bool _autoScrollSize = true;
    Surroundings _laidOutFor;
};

}  // namespace aulivo
