/*
 * Gives cameras lasting numbers and keeps a capture going while its camera is unplugged, silent or
 * replaced. look() matches the machine's present cameras to the known places, which are never
 * removed, so a number once given stays valid. open() makes a Lasting for a place, which calls
 * look() each second and opens the camera again when its device has changed or gone quiet.
 */
#include "runtime/media/cameras/CameraPlaces.h"

#include <algorithm>

#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Timer.h"

extern "C" {
#include <libavutil/imgutils.h>
}

namespace aulivo {
namespace {

std::shared_ptr<const VideoPicture> blackPicture(const CameraMode& mode)
{
    auto frame = PictureConverter::makeFrame({mode.width, mode.height}, AV_PIX_FMT_YUV420P);
    const std::ptrdiff_t lines[] = {frame->linesize[0], frame->linesize[1], frame->linesize[2], 0};
    av_image_fill_black(frame->data, lines, AV_PIX_FMT_YUV420P, AVCOL_RANGE_MPEG, mode.width, mode.height);
    return std::make_shared<const VideoPicture>(std::move(frame));
}

}  // namespace

/// Looks after one camera, and opens it anew when it is back.
class CameraPlaces::Lasting final : public CaptureDevices::Capture {
public:
    Lasting(std::shared_ptr<CameraPlaces> places, std::size_t place, const CameraMode& mode,
            CaptureDevices::PictureReceiver receiver)
        : _places(std::move(places)), _place(place), _mode(mode), _receiver(std::move(receiver))
    {
        _watch->addEventListener(Timer::timer, [this] { lookAfter(); });
        _watch->start();
        // Opens at once instead of a second later.
        lookAfter();
    }

private:
    static constexpr double periodMs = 1000;
    static constexpr double longestSilenceMs = 5000;  // some take seconds to their first picture

    void lookAfter()
    {
        _places->look();
        const auto& [device, isTaken] = _places->_places[_place];
        const double now = clock::now();
        // When opening fails there is no capture, so the next tick tries again.
        if (_capture && isTaken && device.id == _id && now - _heardMs < longestSilenceMs)
            return;
        _capture.reset();
        if (isTaken) {
            _id = device.id;
            // Gives the new capture the full five seconds to its first picture.
            _heardMs = now;
            _capture = _places->_machine->open(_id, _mode, [this](std::shared_ptr<const VideoPicture> picture) {
                _heardMs = clock::now();
                _isSeen = true;
                _receiver(std::move(picture));
            });
        }
        // Nothing is sent before a first picture has come. While the camera is away, black goes
        // out again at each tick.
        if (_isSeen)
            _receiver(blackPicture(_mode));  // else everybody goes on seeing the last one
    }

    std::shared_ptr<CameraPlaces> _places;
    std::size_t _place;
    CameraMode _mode;
    CaptureDevices::PictureReceiver _receiver;
    QByteArray _id;
    double _heardMs = 0;
    bool _isSeen = false;
    // Declared after the fields that its receiver writes, so that it goes before them.
    std::unique_ptr<CaptureDevices::Capture> _capture;
    std::shared_ptr<Timer> _watch = make<Timer>(periodMs);
};

CameraPlaces::CameraPlaces(std::unique_ptr<Machine> machine) : _machine(std::move(machine)) {}

std::vector<CaptureDevices::Camera> CameraPlaces::cameras()
{
    look();
    std::vector<CaptureDevices::Camera> all;
    // Places whose camera has gone are listed too, or the numbers after them would shift.
    for (const Place& place : _places)
        all.push_back(place.device.description);
    return all;
}

std::unique_ptr<CaptureDevices::Capture> CameraPlaces::open(int place, const CameraMode& mode,
                                                            CaptureDevices::PictureReceiver receiver)
{
    return std::make_unique<Lasting>(share(this), static_cast<std::size_t>(place), mode, std::move(receiver));
}

/// Who comes new stands in for one that has gone.
void CameraPlaces::look()
{
    using IsSame = bool (*)(const Device&, const Device&);
    static constexpr IsSame ofSameName = [](const Device& a, const Device& b) {
        return a.description.name == b.description.name;
    };
    static constexpr IsSame untouched = [](const Device& a, const Device& b) {
        return a.id == b.id && ofSameName(a, b);
    };
    static constexpr IsSame any = [](const Device&, const Device&) { return true; };

    auto found = _machine->cameras();
    for (Place& place : _places)
        place.isTaken = false;
    // Surest matches first, for all places: with the camera of place 0 gone and that of place 1
    // still there, the first pass ties place 1 to its own device, and only what is left can fill
    // place 0. Trying all three on place 0 first could give it place 1's camera.
    for (const IsSame isSame : {untouched, ofSameName, any}) {
        for (Place& place : _places) {
            const auto match = std::ranges::find_if(
                found, [&](const Device& device) { return !place.isTaken && isSame(place.device, device); });
            if (match == found.end())
                continue;
            place = {std::move(*match)};
            found.erase(match);
        }
    }
    // More cameras than places: the rest get new numbers at the end.
    for (Device& device : found)
        _places.push_back({std::move(device)});
}

}  // namespace aulivo
