#include "runtime/media/streams/PictureRate.h"

#include <algorithm>
#include <utility>

namespace aulivo {

int PictureRate::next(int allowed, double framesPerSecond)
{
    constexpr double periodSeconds = 4;
    const double period = periodSeconds * framesPerSecond;
    const bool areTooLarge = _leftOut > period / 4;
    if (areTooLarge || _sent + _leftOut >= period)
        judge(areTooLarge, allowed, framesPerSecond);
    ++_sent;
    return isLimited() && (allowed == 0 || _most < allowed) ? static_cast<int>(_most) : allowed;
}

void PictureRate::judge(bool areTooLarge, int allowed, double framesPerSecond)
{
    // Bytes a second: beyond these, no encoder makes pictures coarser or finer
    constexpr double coarsest = 5000;
    constexpr double finest = 2'000'000;
    constexpr int longestPatience = 30;

    const int leftOut = std::exchange(_leftOut, 0);
    const int all = std::exchange(_sent, 0) + leftOut;
    const double carried = static_cast<double>(std::exchange(_bytes, 0)) / all * framesPerSecond;
    if (areTooLarge) {
        // Half, as what has piled up in the line gets through, too. Encoders don't always get as coarse as they should.
        _most = std::min(_most, std::max(coarsest, carried / 2));
        if (_pause < 0)  // finer ones were tried in vain
            _patience = std::min(2 * _patience, longestPatience);
        _pause = _patience;
    } else if (isLimited() && leftOut <= all / 10 && --_pause < 0) {  // some wait for a key picture, the largest
        _most = 1.5 * std::max(_most, carried);
        const bool areAllCarried = allowed > 0 && carried > 0.9 * allowed;
        if (areAllCarried || _most >= finest)
            *this = {};
    }
}

}  // namespace aulivo
