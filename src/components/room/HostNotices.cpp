#include "components/room/HostNotices.h"

#include <deque>

#include "app/WebBrowserFactory.h"
#include "data/MessageData.h"
#include "runtime/object/Singletons.h"
#include "runtime/time/Schedule.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"

namespace aulivo::HostNotices {
namespace {

constexpr std::size_t mostUnread = 20;

class Notices final : public Object {
public:
    /// They open once a frame: of thousands only those that stay cost anything.
    void add(const std::shared_ptr<const MessageData>& notice)
    {
        if (_arrived.empty())
            Schedule::instance().onNextFrame(Callback<void()>(this, &Notices::openArrived));
        _arrived.push_back(notice);
        if (_arrived.size() > mostUnread)
            _arrived.pop_front();
    }

private:
    void openArrived()
    {
        for (const auto& notice : std::exchange(_arrived, {}))
            open(*notice);
    }

    void open(const MessageData& notice)
    {
        const auto alert = QZAlert::show({}, notice.message);
        if (!notice.url.isEmpty())
            alert->addEventListener(QZAlertEvent::CLOSE, [url = notice.url] { WebBrowserFactory::show(url); });
        std::erase_if(_unread, [](const auto& earlier) { return earlier.expired(); });
        _unread.push_back(alert);
        if (_unread.size() <= mostUnread)
            return;
        if (const auto oldest = _unread.front().lock())
            oldest->destroy();
        _unread.pop_front();
    }

    std::deque<std::shared_ptr<const MessageData>> _arrived;  // since the last frame
    std::deque<std::weak_ptr<QZAlert>> _unread;               // oldest first
};

}  // namespace

void show(const std::shared_ptr<const MessageData>& notice)
{
    Singletons::get<Notices>([] { return make<Notices>(); })->add(notice);
}

}  // namespace aulivo::HostNotices
