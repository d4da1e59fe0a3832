#pragma once

#include <optional>

#include "data/recording/OndemandChangePageData.h"
#include "data/recording/OndemandChatMessageData.h"
#include "data/recording/OndemandPageMetaDataObject.h"
#include "data/recording/OndemandWhiteboardEventData.h"
#include "ondemand/loading/OndemandSceneData.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What happened in each scene that is played, in the order of time.
template <class Event>
class OndemandRecordData {
public:
    using Scene = std::vector<std::shared_ptr<Event>>;

    std::vector<Scene> scene;

    /// Empty for a scene that isn't there.
    [[nodiscard]] const Scene& of(int sceneIndex) const
    {
        static const Scene nothing;
        return sceneIndex >= 0 && static_cast<std::size_t>(sceneIndex) < scene.size() ? scene[sceneIndex] : nothing;
    }
};

/// A page of the recorded whiteboard.
struct OndemandPageData : OndemandRecordData<OndemandWhiteboardEventData> {
    OndemandPageMetaDataObject meta;
};

/// The recording that has been loaded. Scenes that are left out of playback are not in it: whatever counts scenes here
/// counts those that are played, in the order in which they were recorded.
class OndemandData final : public Singleton<OndemandData> {
public:
    using Singleton::Singleton;

    void init() { forget(); }  ///< the next user gets an empty one

    std::optional<OndemandRecordData<OndemandEventData>> videoData;  ///< none before it is loaded
    std::optional<OndemandSceneData> sceneData;                      ///< likewise
    OndemandRecordData<OndemandChangePageData> whiteboardData;
    std::vector<OndemandPageData> pageDataCollection;  ///< by page index
    OndemandRecordData<OndemandChatMessageData> chatData;

    std::vector<double> recTimes;  ///< the length of each scene, in milliseconds
    // As recorded, with the scenes that are left out
    std::vector<int> sceneOrder;   ///< empty: the natural one
    std::vector<int> ignoreScene;  ///< sorted

    /// The scene that was recorded as number `storedIndex`; none when it is left out.
    [[nodiscard]] std::optional<int> sceneOf(int storedIndex) const
    {
        const auto place = std::ranges::lower_bound(ignoreScene, storedIndex);
        if (place != ignoreScene.end() && *place == storedIndex)
            return std::nullopt;
        return storedIndex - static_cast<int>(place - ignoreScene.begin());
    }
    [[nodiscard]] double lengthOf(int sceneIndex) const  ///< 0 for a scene that isn't there
    {
        return sceneIndex >= 0 && static_cast<std::size_t>(sceneIndex) < recTimes.size() ? recTimes[sceneIndex] : 0;
    }
};

}  // namespace aulivo
