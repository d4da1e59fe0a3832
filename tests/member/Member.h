#pragma once

#include "data/ConnectionType.h"
#include "foundation/LiveCore.h"
#include "service/seminar/Seminar.h"
#include "support/Heard.h"

namespace aulivo::testing {

/// Takes part in a played seminar the way the client's screens do it, one seminar after another.
class Member {
public:
    explicit Member(service::Seminar& seminar) : Member(seminar.gateway().address()) {}
    explicit Member(QString gateway) : _gateway(std::move(gateway)) {}  ///< of a seminar that another process plays

    /// Clears what is left of the last seminar and fetches the settings of the next, some of which may be replaced.
    void login(const Value& replacements = {});
    void join(const QString& name = "Me", const QString& mode = ConnectionType::MODE_MOBILE_AUDIENCE_ON_CENTER);
    [[nodiscard]] bool isInRoom() const { return _news.contains(LiveCoreEvent::DID_INITIALIZE_SEMINAR); }
    /// True once the leave is complete.
    [[nodiscard]] static bool leave();

    /// The types of everything that the live core has told about connections since the login.
    [[nodiscard]] const QStringList& news() const { return _news; }
    [[nodiscard]] bool hasHeard(const QString& type) const { return _news.contains(type); }

private:
    QString _gateway;
    Heard _news;
};

}  // namespace aulivo::testing
