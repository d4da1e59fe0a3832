#pragma once

#include <optional>

#include "business/LiveRoomModel.h"
#include "business/users/LiveAudienceListDataManagerEvent.h"

namespace aulivo {

class RemoteEvent;

/// The audience as hosts see it: the speaker first, then those who wait to speak, then the others. Holds a list from
/// the first search for everybody on, and keeps it up to date. No screen shows it yet.
class LiveAudienceListDataManager final : public LiveRoomModel<LiveAudienceListDataManager> {
public:
    using List = LiveAudienceListDataManagerEvent::List;

    using LiveRoomModel::LiveRoomModel;

    void setEventListeners();  ///< starts with nobody
    void removeEventListeners();

    [[nodiscard]] bool activation() const { return _list.has_value(); }  ///< there is a list
    [[nodiscard]] const std::optional<List>& list() const { return _list; }
    void setData(List list);

private:
    void onSearchResult(RemoteEvent& event);
    void onUpdate(RemoteEvent& event);
    void sort();

    std::optional<List> _list;
};

}  // namespace aulivo
