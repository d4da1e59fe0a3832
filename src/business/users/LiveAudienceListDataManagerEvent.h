#pragma once

#include "data/users/AudienceMember.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The host's list of the audience is new, or has changed.
class LiveAudienceListDataManagerEvent final : public EventClass<LiveAudienceListDataManagerEvent> {
public:
    using List = std::vector<AudienceMember>;

    static inline const QString DID_ACCEPT_AUDIENCE_LIST = u"didAcceptAudienceList"_s;
    static inline const QString DID_UPDATE_AUDIENCE_LIST = u"didUpdateAudienceList"_s;

    LiveAudienceListDataManagerEvent(const QString& type, List list) : EventClass(type), _list(std::move(list)) {}

    [[nodiscard]] const List& list() const { return _list; }

private:
    List _list;
};

}  // namespace aulivo
