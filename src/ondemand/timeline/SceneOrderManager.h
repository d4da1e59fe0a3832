#pragma once

#include <vector>

#include "runtime/object/Singleton.h"

namespace aulivo {

/// The order in which the scenes of the loaded recording are played. Everything else counts scenes as they were
/// recorded, without those that are left out; start and resume positions count them as they are played.
class SceneOrderManager final : public Singleton<SceneOrderManager> {
public:
    using Singleton::Singleton;

    void init();  ///< from the recording that has just been loaded

    [[nodiscard]] bool useSceneOrder() const;  ///< the recording names an order, whether or not it could be used
    [[nodiscard]] int sceneCount() const { return static_cast<int>(_fixedOrderArray.size()); }

    // -1: there is none
    [[nodiscard]] int getOrderIndex(int originIndex) const;  ///< when a recorded scene is played
    [[nodiscard]] int getOriginIndex(int orderIndex) const;  ///< and which scene is played then
    [[nodiscard]] int firstScene() const { return getOriginIndex(0); }
    [[nodiscard]] int nextScene() const;  ///< after the one that the clock is in
    [[nodiscard]] bool isLastScene() const;

private:
    std::vector<int> _fixedOrderArray;
};

}  // namespace aulivo
