#include "runtime/media/playing/DuePictures.h"

#include <algorithm>
#include <iterator>

#include "runtime/media/playing/PlayBuffer.h"
#include "runtime/media/sound/SoundTrack.h"
#include "runtime/media/streams/ReceptionMeter.h"

namespace aulivo {

void DuePictures::restart()
{
    _pictures.clear();
    _awaitsFirst = true;
}

void DuePictures::add(std::vector<Picture> pictures)
{
    std::ranges::move(pictures, std::back_inserter(_pictures));
}

std::shared_ptr<const VideoPicture> DuePictures::take(bool areAll)
{
    if (_awaitsFirst)
        leaveOutEarlier();
    const bool mayShow = _awaitsFirst ? hasReachedItsPlace(areAll) : _buffer.isRunning() || _buffer.isComplete();
    if (!mayShow || _pictures.empty())
        return nullptr;
    const double positionMs = _buffer.positionMs();
    auto later = std::ranges::find_if(_pictures, [&](const Picture& one) { return one.positionMs > positionMs; });
    if (_awaitsFirst && later == _pictures.begin())
        ++later;
    if (later == _pictures.begin())
        return nullptr;
    auto picture = std::move(std::prev(later)->picture);
    if (!std::exchange(_awaitsFirst, false))
        _meter.picturesDropped(static_cast<int>(later - _pictures.begin()) - 1);
    _meter.pictureShown();
    _pictures.erase(_pictures.begin(), later);
    return picture;
}

/// Where a server has to begin at an earlier key frame, the pictures up to the place asked for are not shown.
void DuePictures::leaveOutEarlier()
{
    const double placeMs = _buffer.beginMs();
    const auto later = std::ranges::find_if(_pictures, [&](const Picture& one) { return one.positionMs > placeMs; });
    if (later - _pictures.begin() > 1)
        _pictures.erase(_pictures.begin(), std::prev(later));
}

/// The first one to be seen is known once one has come for the very place asked for or a later one, or no other is on
/// its way.
bool DuePictures::hasReachedItsPlace(bool areAll) const
{
    const bool isThere = !_pictures.empty() && _pictures.back().positionMs >= _buffer.beginMs();
    const bool isLast =
        _buffer.isRunning() || _buffer.isComplete() || _buffer.isNextPictureLater(SoundTrack::mostAheadMs);
    return isThere || (isLast && areAll);
}

std::optional<double> DuePictures::nextMs() const
{
    return _awaitsFirst || _pictures.empty() ? std::nullopt : std::optional(_pictures.front().positionMs);
}

}  // namespace aulivo
