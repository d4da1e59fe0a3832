#pragma once

#include "service/net/PlayedHosts.h"
#include "service/seminar/Seminar.h"
#include "walk/Client.h"

namespace aulivo::testing {

/// The client of somebody who is invited to a seminar, which is played beside it, or opens what the service keeps.
class Guest : public Client {
public:
    /// `port`: of the service; 0: any free one.
    explicit Guest(const QString& storage = {}, quint16 port = 0) : Client(storage), seminar(port) {}

    void play(const QString& script) { seminar.play(script); }
    void login(const service::Account& account);  ///< in the settings, which are closed afterwards

    // The seminar
    void open() { Client::open(invocation()); }
    void enterRoom() { Client::enterRoom(invocation()); }
    void enterRoomWithWindows() { Client::enterRoomWithWindows(invocation()); }

    /// The client's own network goes away. Present connections hang for as long again once it is back, as systems
    /// repeat lost bytes ever later; new ones get through at once.
    void loseNetwork();
    void findNetwork();
    void loseWayTo(const QString& server);  ///< one that was lost before is open again
    void loseHost(const QString& address);  ///< likewise, with all that it serves

    // Recordings and documents, by their keys
    void fillShelf();                      ///< with what `service::shelf` has
    void openContent(const QString& key);  ///< from a list of the client's own
    void start();                          ///< from the description
    void enter(const QString& key);        ///< and waits for the room
    [[nodiscard]] bool isDescribed() const;
    [[nodiscard]] bool isInRoom() const;  ///< where a recording plays

    /// Goes a hundred times: what piles up is found.
    void expectNothingLeftBy(const std::function<void(int visit)>& visit);

    service::Seminar seminar;

protected:
    [[nodiscard]] QString invocation(const QString& key = {});  ///< none: the seminar's

private:
    double _lostNetworkMs = 0;
    service::PlayedHosts _hosts{seminar.server().port()};  // movies are looked for at the usual ports only
};

}  // namespace aulivo::testing
