#pragma once

#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZScreen.h"

namespace aulivo {

/// The application object: holds the stage, the main layer with its stack of screens, and the layer for notices. Every
/// change of screen goes through it. Screens are not destroyed here; they do that themselves in `didStackPop`.
class QZApplication : public QZContainerHost {
public:
    enum class StackTransition : unsigned { Horizontal = 1, FromVertical = 2 };
    static constexpr double STACK_TRANSITION_TIME = 0.3;
    static constexpr QRect TABLET_MINIMUM_RECT{0, 0, 1024, 600};

    [[nodiscard]] const std::shared_ptr<Stage>& stage() const { return _stage; }
    virtual void setStage(const std::shared_ptr<Stage>& stage);
    [[nodiscard]] QSizeF stageSize() const override;

    [[nodiscard]] const std::shared_ptr<QZScreen>& mainContainer() const { return _mainContainer; }
    void setMainContainer(const std::shared_ptr<QZScreen>& layer);
    [[nodiscard]] const std::shared_ptr<QZScreen>& notifyContainer() const { return _notifyContainer; }
    void setNotifyContainer(const std::shared_ptr<QZScreen>& layer);

    [[nodiscard]] std::vector<std::shared_ptr<QZScreen>> viewStack() const { return _viewStack; }  ///< bottom first
    [[nodiscard]] std::shared_ptr<QZScreen> currentScreen() const;  ///< none when the stack is empty

    /// Without a transition the covered screen is still the current one while the new one hears `didStackPush`.
    void pushView(const std::shared_ptr<QZScreen>& view, bool useTransition,
                  StackTransition direction = StackTransition::Horizontal);
    /// The popped screen hears `didStackPop` after the present handler, so that it may push the next one first.
    std::shared_ptr<QZScreen> popView(bool useTransition);
    void popToTargetView(const std::shared_ptr<QZScreen>& targetView, bool useTransition);  ///< no screen does it yet
    void popAllView(bool useTransition);

    /// On: what can be seen is marked for caching, frame by frame, and unmarked when it is hidden or taken away. This
    /// client leaves it off.
    void setUseCacheAsBitmap(bool use);
    [[nodiscard]] bool useCacheAsBitmap() const { return _useCacheAsBitmap; }

protected:
    QZApplication() = default;

    /// `clearOld` takes away what the old layer shows.
    void setLayer(std::shared_ptr<QZScreen>& slot, const std::shared_ptr<QZScreen>& layer, const QString& willEvent,
                  const QString& didEvent, const std::function<void()>& clearOld = {});
    void announce(const QString& eventType);

    /// Remembers what is left to do for a view that slides out of its layer. It is done at the end of the slide or, if
    /// that is cut short, when something in the layer is closed without one.
    void depart(const std::shared_ptr<QZScreen>& layer, const std::shared_ptr<QZScreen>& view,
                const std::function<void()>& leave);
    void endDeparture(const std::shared_ptr<QZScreen>& view);
    void endDepartures(const std::shared_ptr<QZScreen>& layer);

    virtual void onStagePress(const PointerEvent& /*event*/) {}
    virtual void onStageResize();

private:
    struct Departure {
        std::shared_ptr<QZScreen> layer;
        std::shared_ptr<QZScreen> view;
        std::function<void()> leave;
    };

    /// Moves a screen by whole widths or heights of the main layer, as the direction says. From none: from where it is.
    void slide(const std::shared_ptr<QZScreen>& view, StackTransition direction, std::optional<double> from, double to,
               std::function<void()> atEnd) const;
    void cacheWhatIsVisible();

    std::shared_ptr<Stage> _stage;
    std::shared_ptr<QZScreen> _mainContainer;
    std::shared_ptr<QZScreen> _notifyContainer;
    std::vector<std::shared_ptr<QZScreen>> _viewStack;
    std::vector<StackTransition> _stackHistory;  // the direction from which each screen came
    std::vector<Departure> _departures;
    bool _useCacheAsBitmap = false;
};

}  // namespace aulivo
