#pragma once

#include <map>

#include "runtime/time/Timer.h"
#include "service/rtmp/RtmpApplication.h"
#include "service/seminar/Person.h"
#include "service/seminar/Settings.h"

namespace aulivo::service {

/// The server to which everybody in a seminar is connected: it knows who is there, answers and brings news.
class Center {
public:
    using Answer = std::function<Value(Person& asking, const Value& argument)>;

    static inline const QString communicationStream = QStringLiteral("communication");

    Center(RtmpApplication& application, const Settings& settings);

    /// By name. Clients are in it from their connect to their leave.
    [[nodiscard]] std::map<QString, Person>& people() { return _people; }
    [[nodiscard]] Person* find(const QString& name);
    [[nodiscard]] Person& person(const QString& name);  ///< throws Error when there is nobody of that name
    Person& add(const QString& name);                   ///< or the one who is there already
    /// Whom a host's order is about; refuses orders about nobody.
    [[nodiscard]] Person& target(const Value& publishId);

    void setAnswer(const QString& method, Answer answer);
    void call(const Person& person, const QString& method, const Value& argument = {}) const;
    void callHosts(const QString& method, const Value& argument) const;
    void setOpen(bool isOpen) { _isOpen = isOpen; }  ///< while it isn't, nobody gets in
    /// To everybody. `about`: whom it is about, where the news says so beside its result.
    void broadcast(const QString& method, const Value& result = {}, const Value& about = {});

    using Listener = std::function<void(Person&)>;
    void listenToEntering(Listener listener) { _entering.push_back(std::move(listener)); }  ///< of clients
    void listenToLeaving(Listener listener) { _leaving.push_back(std::move(listener)); }    ///< likewise, just before

private:
    void admit(const RtmpPeer& client);
    void enter(RtmpPeer& client);
    void leave(const RtmpPeer& client);
    [[nodiscard]] Person* find(const RtmpPeer& client);

    RtmpApplication& _application;
    const Settings& _settings;
    std::map<QString, Person> _people;
    std::vector<Listener> _entering;
    std::vector<Listener> _leaving;
    bool _isOpen = true;
    int _lastNumber = 0;
    std::shared_ptr<Timer> _ping = make<Timer>(10'000);
};

}  // namespace aulivo::service
