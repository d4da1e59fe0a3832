/*
 * Keeps the played order as a list of recorded scene indices and translates both ways: from
 * position to scene by lookup, from scene to position by search. init() takes the recording's own
 * order if that is complete, else 0, 1, 2 and so on; it needs the loaded recording and must run
 * before anyone asks for a scene. The next and the last scene are judged from where the clock is.
 */
#include "ondemand/timeline/SceneOrderManager.h"

#include <numeric>

#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"

namespace aulivo {
namespace {

/// As a recording prescribes it. None when that doesn't have each scene once.
std::optional<std::vector<int>> prescribedOrder(const OndemandData& recording)
{
    // The stored order counts the ignored scenes too: with 3 played and 2 ignored it must have 5
    // entries.
    if (recording.sceneOrder.size() != recording.recTimes.size() + recording.ignoreScene.size())
        return std::nullopt;
    std::vector<int> order;
    for (const int stored : recording.sceneOrder) {
        if (const auto scene = recording.sceneOf(stored))
            order.push_back(*scene);
    }
    std::vector<int> natural(recording.recTimes.size());
    std::iota(natural.begin(), natural.end(), 0);
    // Turns away repeats and gaps: 0, 0, 2 is as long as 0, 1, 2 but no permutation of it.
    return std::ranges::is_permutation(order, natural) ? std::optional(order) : std::nullopt;
}

}  // namespace

void SceneOrderManager::init()
{
    const auto recording = OndemandData::getInstance();
    if (const auto order = prescribedOrder(*recording)) {
        _fixedOrderArray = *order;
        return;
    }
    _fixedOrderArray.resize(recording->recTimes.size());
    std::iota(_fixedOrderArray.begin(), _fixedOrderArray.end(), 0);
}

bool SceneOrderManager::useSceneOrder() const
{
    return !OndemandData::getInstance()->sceneOrder.empty();
}

int SceneOrderManager::getOrderIndex(int originIndex) const
{
    const auto found = std::ranges::find(_fixedOrderArray, originIndex);
    return found == _fixedOrderArray.end() ? -1 : static_cast<int>(found - _fixedOrderArray.begin());
}

int SceneOrderManager::getOriginIndex(int orderIndex) const
{
    return orderIndex >= 0 && orderIndex < sceneCount() ? _fixedOrderArray[orderIndex] : -1;
}

int SceneOrderManager::nextScene() const
{
    // In the order 2, 0, 1, scene 0 is at position 1, so scene 1 comes next; after that, position
    // 3 doesn't exist and gives -1.
    return getOriginIndex(getOrderIndex(OndemandTimelineManager::getInstance()->currentScene()) + 1);
}

bool SceneOrderManager::isLastScene() const
{
    return getOrderIndex(OndemandTimelineManager::getInstance()->currentScene()) == sceneCount() - 1;
}

}  // namespace aulivo
