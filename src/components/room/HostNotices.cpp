#include "components/room/HostNotices.h"

#include <deque>

#include "app/SeminarNotificationNames.h"
#include "app/WebBrowserFactory.h"
#include "core/NotificationCenter.h"
#include "data/MessageData.h"
#include "runtime/object/Singletons.h"
#include "runtime/time/Timer.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"

namespace aulivo::HostNotices {
namespace {

constexpr std::size_t mostWaiting = 19;  // behind the one that is open
constexpr double pauseMs = 1500;         // in which the room can be used, and left

/// One after the other: a new one doesn't take the place of what is being read, nor the tap that closes that.
class Notices final : public Object {
public:
    void add(const std::shared_ptr<const MessageData>& notice)
    {
        _waiting.push_back(notice);
        if (_waiting.size() > mostWaiting)
            _waiting.pop_front();
        if (_open.expired() && !_pause->isRunning())
            openNext();
    }

protected:
    void initialize() override
    {
        Object::initialize();
        _pause->addEventListener(Timer::timer, {this, &Notices::openNext});
        NotificationCenter::getDefaultCenter()->addObserver({this, &Notices::forgetWaiting},
                                                            SeminarNotificationNames::nApplicationWillStart);
    }

private:
    /// Where the user is next they would speak as if its own hosts did. What lies open is known to be older.
    void forgetWaiting()
    {
        _waiting.clear();
        _pause->stop();
    }

    void openNext()
    {
        if (_waiting.empty())
            return;
        const auto notice = _waiting.front();
        _waiting.pop_front();
        const auto alert = QZAlert::show({}, notice->message);
        _open = alert;
        alert->addEventListener(QZAlertEvent::CLOSE, {this, [this, url = notice->url] {
                                                          _open.reset();
                                                          _pause->restart();
                                                          if (!url.isEmpty())
                                                              WebBrowserFactory::show(url);
                                                      }});
    }

    std::deque<std::shared_ptr<const MessageData>> _waiting;  // oldest first
    std::weak_ptr<QZAlert> _open;
    std::shared_ptr<Timer> _pause = make<Timer>(pauseMs, 1);
};

}  // namespace

void show(const std::shared_ptr<const MessageData>& notice)
{
    Singletons::get<Notices>([] { return make<Notices>(); })->add(notice);
}

}  // namespace aulivo::HostNotices
