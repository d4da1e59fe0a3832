#pragma once

#include "data/video/LiveVideoSourcesListData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Where the presenter's picture can come from is known, or has changed.
class LiveVideoResourceRequestResultEvent final : public EventClass<LiveVideoResourceRequestResultEvent> {
public:
    static inline const QString DID_ACCEPT = u"didAccept"_s;

    LiveVideoResourceRequestResultEvent(const QString& type, std::shared_ptr<LiveVideoSourcesListData> sources)
        : EventClass(type), _sources(std::move(sources))
    {
    }

    [[nodiscard]] const std::shared_ptr<LiveVideoSourcesListData>& sources() const { return _sources; }  ///< or none

private:
    std::shared_ptr<LiveVideoSourcesListData> _sources;
};

}  // namespace aulivo
