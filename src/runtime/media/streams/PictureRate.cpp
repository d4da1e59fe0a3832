#include "runtime/media/streams/PictureRate.h"

#include <algorithm>
#include <utility>

namespace aulivo {

int PictureRate::next(int allowed, double framesPerSecond)
{
    constexpr double periodSeconds = 6;  // a line that stalls for half of it still carries all
    if (_sent + _leftOut >= periodSeconds * framesPerSecond)
        judge(allowed, framesPerSecond);
    ++_sent;
    const bool isLess = isLimited() && (allowed == 0 || _most < allowed);
    return isLess ? static_cast<int>(_most) : allowed;
}

void PictureRate::judge(int allowed, double framesPerSecond)
{
    // Bytes a second: beyond these, no encoder makes pictures coarser or finer
    constexpr double coarsest = 5000;
    constexpr double finest = 2'000'000;
    constexpr int longestPatience = 20;

    const int leftOut = std::exchange(_leftOut, 0);
    const int all = std::exchange(_sent, 0) + leftOut;
    const double carried = static_cast<double>(std::exchange(_bytes, 0)) / all * framesPerSecond;
    if (leftOut > all / (isLimited() ? 4 : 2)) {
        _most = std::max(coarsest, isLimited() ? _most / 2 : 0.75 * carried);
        _pause = _patience;
        _patience = std::min(2 * _patience, longestPatience);
    } else if (isLimited() && leftOut == 0 && --_pause < 0) {
        _most *= 1.5;
        if (_most >= (allowed > 0 ? allowed : finest))
            *this = {};
    }
}

}  // namespace aulivo
