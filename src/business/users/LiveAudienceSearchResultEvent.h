#pragma once

#include "data/users/LiveAudienceSearchResultData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Members of the audience were found, in the order of the server.
class LiveAudienceSearchResultEvent final : public EventClass<LiveAudienceSearchResultEvent> {
public:
    using List = LiveAudienceSearchResultData::List;

    static inline const QString DID_ACCEPT = u"didAccept"_s;

    LiveAudienceSearchResultEvent(const QString& type, List found) : EventClass(type), _found(std::move(found)) {}

    [[nodiscard]] const List& found() const { return _found; }

private:
    List _found;
};

}  // namespace aulivo
