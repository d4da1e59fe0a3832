#pragma once

#include "service/net/PlayedHosts.h"
#include "service/seminar/Seminar.h"
#include "support/waitFor.h"
#include "walk/Client.h"

namespace aulivo::testing {

/// The client of somebody who is invited to a seminar, which is played beside it.
class Guest : public Client {
public:
    /// `port`: of the service; 0: any free one.
    explicit Guest(const QString& storage = {}, quint16 port = 0) : Client(storage), seminar(port) {}

    void play(const QString& script) { seminar.play(script); }

    void open() { Client::open(seminar.gateway().invocation("liveinfo")); }
    void enterRoom() { Client::enterRoom(seminar.gateway().invocation("liveinfo")); }
    void enterRoomWithWindows() { Client::enterRoomWithWindows(seminar.gateway().invocation("liveinfo")); }
    /// In the settings, which are closed afterwards.
    void login(const service::Account& account)
    {
        openSettings(0);
        type(seminar.gateway().address());
        openSettings(1);
        enterAccount(account.id, account.password);
        await("the login", [] { return Aulivo::rootScreen()->services().isLoggedIn(); });
        letPass(200);
        closeWindows();
    }

    service::Seminar seminar;

private:
    service::PlayedHosts _hosts{seminar.server().port()};  // movies are looked for at the usual ports only
};

}  // namespace aulivo::testing
