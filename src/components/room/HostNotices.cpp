#include "components/room/HostNotices.h"

#include "app/WebBrowserFactory.h"
#include "data/MessageData.h"
#include "runtime/object/Singletons.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"

namespace aulivo::HostNotices {
namespace {

constexpr std::size_t mostUnread = 20;

struct Unread {
    std::vector<std::weak_ptr<QZAlert>> alerts;  // oldest first
};

}  // namespace

void show(const MessageData& notice)
{
    const auto alert = QZAlert::show({}, notice.message);
    if (!notice.url.isEmpty())
        alert->addEventListener(QZAlertEvent::CLOSE, [url = notice.url] { WebBrowserFactory::show(url); });
    auto& unread = Singletons::get<Unread>([] { return std::make_shared<Unread>(); })->alerts;
    std::erase_if(unread, [](const auto& read) { return read.expired(); });
    unread.push_back(alert);
    if (unread.size() > mostUnread) {
        if (const auto oldest = unread.front().lock())
            oldest->destroy();
    }
}

}  // namespace aulivo::HostNotices
