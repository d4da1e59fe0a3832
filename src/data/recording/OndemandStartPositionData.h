#pragma once

#include "data/recording/OndemandStartPositionType.h"

namespace aulivo {

/// Where a recording's playback starts.
class OndemandStartPositionData {
public:
    explicit OndemandStartPositionData(int scene = 0, int msecTime = 0, int type = OndemandStartPositionType::INVALID)
        : _sceneIndex(scene), _msecTime(msecTime), _type(type)
    {
    }

    [[nodiscard]] int sceneIndex() const { return _sceneIndex; }  ///< in the order of playing
    [[nodiscard]] int msecTime() const { return _msecTime; }      ///< within the scene

    [[nodiscard]] bool isParamMode() const { return _type == OndemandStartPositionType::PARAM; }
    [[nodiscard]] bool isResumeMode() const { return _type == OndemandStartPositionType::RESUME; }
    [[nodiscard]] bool isInvalidMode() const { return !isParamMode() && !isResumeMode(); }

    void setType(int type);  ///< without a valid type, scene and time become 0
    void update(int scene = 0, int msecTime = 0, int type = OndemandStartPositionType::INVALID);  ///< -1: as it is

private:
    int _sceneIndex;
    int _msecTime;
    int _type;
};

}  // namespace aulivo
