#pragma once

#include <QMultiMap>

#include "core/Notification.h"
#include "runtime/object/Object.h"

namespace aulivo {

class DesktopSharingStatusData;
class RemoteEvent;
class UserData;
class UserListEvent;

/// Tells the relay where it finds the streams that this member of the audience is going to play: before a presenter, a
/// speaker or a desktop is shown, and again after each change of the relay.
class RelayOrigins final : public Object {
public:
    void didJoin();
    void destroy();

protected:
    void initialize() override;

private:
    void willUpdateUser(UserListEvent& event);
    void didAddUser(UserListEvent& event);
    void didPrepareRemoveUser(UserListEvent& event);
    void didChangeSharing(RemoteEvent& event);
    void didChangeRelayServer();

    void addOriginsOf(const UserData& user) const;
    void addSharingOrigin() const;
    void call(const QString& method, const QString& streamName) const;

    std::shared_ptr<DesktopSharingStatusData> _sharing;
    QMultiMap<QString, std::shared_ptr<UserData>> _announced;  // presenters and speakers to come, by pid
};

}  // namespace aulivo
