/*
 * Passes two switches, one for video and one for sound, on to the stream models registered here. A
 * switch that really changes is announced by an event first; then the models are told, but only
 * where the value differs from the one passed on last. The models sit in one weakly held array
 * that all instances share, while the switches and the last values are kept in each instance.
 * init() starts afresh and drops the registrations as well.
 */
#include "business/video/VideoPlayModeManager.h"

#include <array>

#include "business/video/VideoComponentModel.h"

namespace aulivo {
namespace {

using Model = std::shared_ptr<VideoComponentModel>;
using Changed = VideoPlayModeManagerEvent;

// The values index the array in modelOf(), so they have to stay below its size of 4.
enum Kind : std::uint8_t { Presenter, Speaker, Sharing, Movie };

// The pointers are weak, so a registration doesn't keep its model alive, and readers have to
// lock() and check. Returning a reference lets the callers write to the slot.
std::weak_ptr<VideoComponentModel>& modelOf(Kind kind)
{
    using Models = std::array<std::weak_ptr<VideoComponentModel>, 4>;
    return Singletons::get<Models>([] { return std::make_shared<Models>(); })->at(kind);
}

void tellVideo(Kind kind, bool receives)
{
    if (const Model model = modelOf(kind).lock())
        model->setStaticReceiveVideo(receives);
}

}  // namespace

// Sets the fields directly: no event goes out, and models registered before are dropped without a
// word.
void VideoPlayModeManager::init()
{
    _appReceiveVideo = _appReceiveAudio = true;
    _currentReceiveUserVideo = _currentReceiveSharingVideo = _currentReceiveMovieVideo = _currentReceiveAudio = true;
    for (const Kind kind : {Presenter, Speaker, Sharing, Movie})
        modelOf(kind).reset();
}

void VideoPlayModeManager::setAppReceiveVideo(bool receives)
{
    if (std::exchange(_appReceiveVideo, receives) == receives)
        return;
    dispatchEvent(make<Changed>(Changed::DID_UPDATE_APP_VIDEO_PLAY_MODE, receives));
    updateStaticReceiveVideo();
}

void VideoPlayModeManager::updateStaticReceiveVideo()
{
    // The exchange stores the new value and yields the old one. Going from true to false, it
    // compares true with false and both user models are told; a second call compares false with
    // false and tells nobody.
    if (const bool receives = staticReceiveUserVideo(); std::exchange(_currentReceiveUserVideo, receives) != receives) {
        tellVideo(Presenter, receives);
        tellVideo(Speaker, receives);
    }
    if (const bool receives = staticReceiveSharingVideo();
        std::exchange(_currentReceiveSharingVideo, receives) != receives)
        tellVideo(Sharing, receives);
    if (const bool receives = staticReceiveMovieVideo(); std::exchange(_currentReceiveMovieVideo, receives) != receives)
        tellVideo(Movie, receives);
}

void VideoPlayModeManager::setAppReceiveAudio(bool receives)
{
    if (std::exchange(_appReceiveAudio, receives) == receives)
        return;
    dispatchEvent(make<Changed>(Changed::DID_UPDATE_APP_AUDIO_PLAY_MODE, receives));
    // The switch is read anew, since a listener of the event may have turned it back. Then the
    // value told last still holds and nobody is told.
    if (std::exchange(_currentReceiveAudio, staticReceiveUserAudio()) == staticReceiveUserAudio())
        return;
    // The sharing model gets no word about sound.
    for (const Kind kind : {Presenter, Speaker, Movie}) {
        if (const Model model = modelOf(kind).lock())
            model->setStaticReceiveAudio(_currentReceiveAudio);
    }
}

// The models

Model VideoPlayModeManager::presenterVideoModel()
{
    return modelOf(Presenter).lock();
}

Model VideoPlayModeManager::speakerVideoModel()
{
    return modelOf(Speaker).lock();
}

Model VideoPlayModeManager::sharingVideoModel()
{
    return modelOf(Sharing).lock();
}

Model VideoPlayModeManager::movieVideoModel()
{
    return modelOf(Movie).lock();
}

void VideoPlayModeManager::setPresenterVideoModel(const Model& model)
{
    modelOf(Presenter) = model;
}

void VideoPlayModeManager::setSpeakerVideoModel(const Model& model)
{
    modelOf(Speaker) = model;
}

void VideoPlayModeManager::setSharingVideoModel(const Model& model)
{
    modelOf(Sharing) = model;
}

void VideoPlayModeManager::setMovieVideoModel(const Model& model)
{
    modelOf(Movie) = model;
}

void VideoPlayModeManager::removeModel(const VideoComponentModel& model)
{
    for (const Kind kind : {Presenter, Speaker, Sharing, Movie}) {
        // Comparing addresses leaves a later model in its slot. An expired slot locks to null,
        // which matches no model.
        if (modelOf(kind).lock().get() == &model)
            modelOf(kind).reset();
    }
}

}  // namespace aulivo
