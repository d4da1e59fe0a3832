/*
 * Changes a start position and keeps scene and time at 0 while its type is invalid.
 */
#include "data/recording/OndemandStartPositionData.h"

namespace aulivo {

void OndemandStartPositionData::setType(int type)
{
    _type = type;
    if (isInvalidMode())
        _sceneIndex = _msecTime = 0;
}

void OndemandStartPositionData::update(int scene, int msecTime, int type)
{
    constexpr int unchanged = -1;
    if (scene != unchanged)
        _sceneIndex = scene;
    if (msecTime != unchanged)
        _msecTime = msecTime;
    // Comes last, so that an invalid type also clears values set just above.
    if (type != unchanged)
        setType(type);
}

}  // namespace aulivo
