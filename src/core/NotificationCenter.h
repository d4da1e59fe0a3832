#pragma once

#include <map>
#include <optional>
#include <vector>

#include "core/Notification.h"
#include "runtime/object/Handler.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The process-wide board for news without a fixed reader. A post calls its observers at once: first those of the
/// sender, then those of the name, then those of everything, each in the order of registration.
class NotificationCenter final : public Singleton<NotificationCenter> {
public:
    using Handler = aulivo::Handler<const Notification>;

    using Singleton::Singleton;
    static std::shared_ptr<NotificationCenter> getDefaultCenter() { return getInstance(); }

    /// Registers once more each time it is called. The registration ends with the handler's owner.
    void addObserver(const Handler& handler, std::optional<InternedName> name = {}, const Value& sender = {});
    void removeObserver(const Object* observer);
    void removeObserverByNameObject(const Object* observer, std::optional<InternedName> name, const Value& sender = {});

    /// An error in a handler ends the post and reaches the poster.
    void postNotification(const Notification& notification);
    void postNotificationByNameObject(InternedName name, const Value& sender);
    void postNotificationByNameObjectUserInfo(InternedName name, const Value& sender, const Value& userInfo);

private:
    struct Entry {
        std::uint64_t number = 0;  // rises in each list
        Handler handler;
    };
    using Entries = std::vector<Entry>;
    struct Sender {
        Value object;
        std::map<std::optional<InternedName>, Entries> observers;  // without a name: any name
    };

    Sender* findSender(const Value& object);
    static void removeFrom(Entries& entries, const Object* observer);
    /// Walks the list as it stands at each step: what a handler adds is still called, what it removes is not.
    static void deliver(const Entries& entries, const Notification& notification);

    std::vector<std::unique_ptr<Sender>> _senders;
    std::map<InternedName, Entries> _byName;
    Entries _almighty;
    std::uint64_t _lastNumber = 0;
};

}  // namespace aulivo
