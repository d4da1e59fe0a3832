/*
 * Shows notices, each in a window with a timer of its own, and keeps them stacked from the lower
 * edge of the notify layer upwards. The free functions pass their work to one shared Notices
 * object, whose list _shown, oldest first, tells what is open. A new, repeated or closed notice
 * and a change of the stage or its orientation all lead to reposition, which works out the places
 * anew and slides the windows there. A notice leaves through close, by timer or click, or through
 * drop when the stack has grown too high.
 */
#include "ui/QZNotify.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/object/Singletons.h"
#include "runtime/time/Schedule.h"
#include "runtime/time/Timer.h"
#include "runtime/tween/Tween.h"
#include "ui/QZActionSheet.h"
#include "ui/QZApplicationEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotifyWindow.h"
#include "ui/QZStageOrientationEvent.h"
#include "ui/QZStageOrientationEventDispatcher.h"

namespace aulivo::QZNotify {
namespace {

constexpr double slideSeconds = 0.2;

/// The notices that are shown now, oldest first.
class Notices final : public EventSource {
public:
    static std::shared_ptr<Notices> instance()
    {
        return Singletons::get<Notices>([] { return make<Notices>(); });
    }

    Style style;

    void show(const QString& body, const QString& title, const std::function<void()>& clickCallBack, int durationMs)
    {
        const auto layer = QZMobileApplication::getInstance()->notifyContainer();
        if (!layer)
            return;
        // The same body and title don't open a second window. The one that is there gets the new
        // duration, keeps its first click callback and becomes the newest: A, B, C with A again
        // gives B, C, A.
        if (const auto shown = std::ranges::find(_shown, std::pair(body, title), &Notice::text);
            shown != _shown.end()) {
            shown->timer->setDelay(durationMs);
            shown->timer->restart();
            std::rotate(shown, shown + 1, _shown.end());
            return reposition();
        }
        const Notice notice{{body, title}, make<QZNotifyWindow>(body, title, style), make<Timer>(durationMs, 1)};
        // Weak, because the window owns its click listener and would keep itself alive through a
        // strong pointer in it.
        const std::weak_ptr<QZNotifyWindow> window = notice.window;
        notice.timer->addEventListener(Timer::timerComplete, {this, [this, window] { close(window.lock()); }});
        notice.window->addEventListener(PointerEvent::click, {this, [this, window, clickCallBack] {
                                                                  if (clickCallBack)
                                                                      clickCallBack();
                                                                  close(window.lock());
                                                              }});
        notice.window->containment = Containment::Uncontained;
        _shown.push_back(notice);
        layer->addChild(notice.window);
        Stage::windowOpened(notice.window);
        notice.timer->start();
        reposition();
    }

    void reposition()
    {
        const auto application = QZMobileApplication::getInstance();
        const auto layer = application->notifyContainer();
        if (!layer)
            return;
        const auto* sheet = dynamic_cast<const QZActionSheet*>(application->modalView().get());
        double bottom = layer->height() - (sheet ? sheet->panelHeight() : 0);
        for (auto notice = _shown.rbegin(); notice != _shown.rend(); ++notice) {
            // The newest is placed first, from below. Once a window has reached above the layer's
            // top, the next older one and all before it go; base() points one past the current
            // notice, so drop takes this one too.
            if (bottom < 0)
                return drop(notice.base());
            const auto& window = notice->window;
            window->wrapWithin(layer->width());
            window->setX(layer->width() - window->width() - style.margin);
            // A y of 0 is taken to mean not placed yet: the window then starts unseen at the lower
            // edge and slides up from there.
            if (window->y() == 0) {
                window->setY(layer->height());
                window->setAlpha(0);
            }
            bottom -= window->height() + style.margin;
            Tween::stop(window.get());
            Tween{.y = bottom, .alpha = 1, .seconds = slideSeconds, .easing = easing::easeNone}.run(window);
        }
    }

protected:
    void initialize() override
    {
        QZStageOrientationEventDispatcher::getInstance()->addEventListener(QZStageOrientationEvent::ORIENTATION_CHANGE,
                                                                           {this, &Notices::reposition});
        // The layer, which is older, has its new size by then
        QZMobileApplication::getInstance()->addEventListener(QZApplicationEvent::STAGE_RESIZE,
                                                             {this, &Notices::reposition});
    }

private:
    struct Notice {
        std::pair<QString, QString> text;  // with its title
        std::shared_ptr<QZNotifyWindow> window;
        std::shared_ptr<Timer> timer;
    };

    void close(const std::shared_ptr<QZNotifyWindow>& window)
    {
        const auto notice = std::ranges::find(_shown, window, &Notice::window);
        // A click during the fade, or a window that is gone already, finds no entry here, so a
        // notice is closed once.
        if (notice == _shown.end())
            return;
        notice->timer->stop();
        _shown.erase(notice);
        Stage::windowCloses(*window);
        Tween::stop(window.get());
        Tween{.alpha = 0, .seconds = slideSeconds, .easing = easing::easeNone}.run(window);
        // The callback holds the window until the fade's 200 ms are over, since _shown has let go
        // of it by now.
        Schedule::instance().after(slideSeconds * 1000, [window] {  // also when the fade is stopped
            if (window->parent())
                window->parent()->removeChild(window.get());
        });
        reposition();
    }

    /// The oldest, up to this one: they lie above the screen, where nobody can see them.
    void drop(std::vector<Notice>::const_iterator end)
    {
        for (auto notice = _shown.cbegin(); notice != end; ++notice) {
            notice->timer->stop();
            Tween::stop(notice->window.get());
            if (notice->window->parent())
                notice->window->parent()->removeChild(notice->window.get());
        }
        _shown.erase(_shown.cbegin(), end);
    }

    std::vector<Notice> _shown;
};

}  // namespace

// The sizes are scaled once, when a Style is made: with a factor of 1.75 the margin is 12.25,
// rounded to 12. A later change of the factor doesn't reach them.
Style::Style()
    : margin(QZMobileUtil::optimizeSize(7)),
      padding(QZMobileUtil::optimizeSize(20)),
      minWidth(QZMobileUtil::optimizeSize(200)),
      bodyFontSize(QZMobileUtil::optimizeSize(16)),
      titleFontSize(QZMobileUtil::optimizeSize(12))
{
}

Style& style()
{
    // Windows copy the style when they are made, but reposition reads the margin from here, so a
    // new margin also moves notices that are already shown.
    return Notices::instance()->style;
}

void reposition()
{
    Notices::instance()->reposition();
}

void notify(const QString& body, const QString& title, const std::function<void()>& clickCallBack, int durationMs)
{
    Notices::instance()->show(body, title, clickCallBack, durationMs);
}

}  // namespace aulivo::QZNotify
