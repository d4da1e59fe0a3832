#pragma once

#include <optional>

#include "runtime/object/Singleton.h"
#include "ui/IQZPopoverSkin.h"
#include "ui/QZApplication.h"
#include "ui/QZPopoverDirection.h"

namespace aulivo {

/// The client's application object. Above the stack of screens lie, from bottom to top: one modal view, one popover,
/// one view that masks everything, a stack of popups of which the last is shown, and the notices. A modal view that
/// comes while there are popups lies above them, until the next one comes that may cover it.
class QZMobileApplication final : public Singleton<QZMobileApplication, QZApplication> {
public:
    using Singleton::Singleton;

    // Screens, without transition unless asked for
    void pushView(const std::shared_ptr<QZScreen>& view, bool useTransition = false,
                  StackTransition direction = StackTransition::Horizontal);
    std::shared_ptr<QZScreen> popView(bool useTransition = false) { return QZApplication::popView(useTransition); }

    // The modal view: slides up over a backdrop
    void presentModalView(const std::shared_ptr<QZScreen>& view,
                          bool useTransition = true);  ///< none: closes the shown one
    void hideModalView(const std::shared_ptr<QZScreen>& target, bool useTransition = true);
    [[nodiscard]] const std::shared_ptr<QZScreen>& modalView() const { return _modalView; }

    // The popover: beside a view, at a point of its layer, or in the middle. A press outside closes it.
    void showPopoverView(const std::shared_ptr<QZContainer>& view, const std::shared_ptr<Node>& displayTarget = nullptr,
                         const QString& direction = {}, std::optional<QPointF> globalPosition = {},
                         bool useChrome = true);
    void hidePopoverView();
    [[nodiscard]] std::shared_ptr<Node> popoverView() const;  ///< the panel around the view, while one is shown
    [[nodiscard]] const std::shared_ptr<QZContainer>& popoverContent() const { return _popoverContent; }

    // Popups cover each other, the latest one on top
    void showPopupView(const std::shared_ptr<QZScreen>& view);
    /// Whether the one that comes may cover the popup or modal view that is there; else it waits below. None: always.
    std::function<bool(const QZScreen& coming, const QZScreen& present)> mayCoverPopup;
    void hidePopupView(const std::shared_ptr<QZScreen>& view);  ///< a covered one doesn't come back
    [[nodiscard]] const std::shared_ptr<QZScreen>& popupView() const { return _popupView; }
    [[nodiscard]] std::vector<std::shared_ptr<QZScreen>> popupViewStack() const { return _popupViewStack; }

    void showMaskingView(const std::shared_ptr<QZScreen>& view);
    void hideMaskingView();
    [[nodiscard]] const std::shared_ptr<QZScreen>& maskingView() const { return _maskingView; }

    // Set up once, at the start
    void setStage(const std::shared_ptr<Stage>& stage) override;
    void setModalContainer(const std::shared_ptr<QZScreen>& layer);
    void setPopoverContainer(const std::shared_ptr<QZScreen>& layer);
    void setMaskingContainer(const std::shared_ptr<QZScreen>& layer);
    void setPopupContainer(const std::shared_ptr<QZScreen>& layer);
    [[nodiscard]] const std::shared_ptr<QZScreen>& modalContainer() const { return _modalContainer; }
    [[nodiscard]] const std::shared_ptr<QZScreen>& popoverContainer() const { return _popoverContainer; }
    [[nodiscard]] const std::shared_ptr<QZScreen>& maskingContainer() const { return _maskingContainer; }
    [[nodiscard]] const std::shared_ptr<QZScreen>& popupContainer() const { return _popupContainer; }
    std::function<std::shared_ptr<Node>()> modalViewBackgroundSkinClass;     ///< none: no backdrop
    std::function<std::shared_ptr<IQZPopoverSkin>()> popoverPanelSkinClass;  ///< none: no frame

    /// The upper strip of the screen that windows leave free, while something has to be seen there above all of them.
    void setFreeStrip(double height);
    [[nodiscard]] double freeStrip() const override { return _freeStrip; }

    // The strip below the status bar of some devices
    [[nodiscard]] double topMargin() const override { return _topMargin; }
    void setTopMargin(double margin);  ///< drawn at the next resize of the stage
    void setTopMarginColors(const std::vector<QRgb>& topToBottom);

    void forgetView(const QZContainer* destroyed) override;  ///< takes it away without a word to it

protected:
    void onStagePress(const PointerEvent& event) override;
    void onStageResize() override;

private:
    void drawTopMargin();
    [[nodiscard]] QPointF popoverPosition(const Node* target, const QString& direction,
                                          std::optional<QPointF> position) const;
    void putModalLayerAbovePopups(bool isAbove);
    void removePopup(const QZContainer* view);
    void emptyPopoverPanel(const QZContainer& view);
    void removePopoverPanel();

    std::shared_ptr<QZScreen> _modalContainer;
    std::shared_ptr<QZScreen> _popoverContainer;
    std::shared_ptr<QZScreen> _maskingContainer;
    std::shared_ptr<QZScreen> _popupContainer;

    std::shared_ptr<QZScreen> _modalView;
    std::shared_ptr<Node> _modalBackdrop;
    std::optional<int> _usualModalPlace;  // among the layers, while the modal layer is elsewhere
    std::shared_ptr<Node> _popoverPanel = make<Node>();
    std::shared_ptr<IQZPopoverSkin> _popoverChrome;
    std::shared_ptr<QZContainer> _popoverContent;
    std::shared_ptr<QZScreen> _maskingView;
    std::shared_ptr<QZScreen> _popupView;
    std::vector<std::shared_ptr<QZScreen>> _popupViewStack;  // bottom first
    double _freeStrip = 0;

    std::shared_ptr<Node> _topMarginStrip;
    std::vector<QRgb> _topMarginColors{0x000000, 0x000000};
    double _topMargin = 0;
};

}  // namespace aulivo
