/*
 * Stands between the playback clock and the controls. Clock events come in and go out again as
 * events for the controls, mostly with the time. Requests to play, pause or seek go straight to
 * the clock, and their effect is learnt from the events it sends back. The scene shown is a
 * snapshot taken by updateScene(), so it is missing until the clock first starts or changes scene,
 * unless it was already playing at initialization.
 */
#include "ondemand/player/PlayerControllerComponentModel.h"

#include <cmath>
#include <numeric>

#include "data/settings/OndemandDefine.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

using Self = PlayerControllerComponentModel;
using Told = PlayerControllerComponentModelEvent;

void PlayerControllerComponentModel::initialize()
{
    using Clock = OndemandTimelineManagerEvent;
    ComponentModel::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(Clock::DID_CHANGE_SCENE, {this, &Self::updateScene});
    _clock->addEventListener(Clock::DID_START_TIMELINE, {this, &Self::didStart});
    _clock->addEventListener(Clock::DID_PAUSE_TIMELINE, {this, &Self::didPause});
    _clock->addEventListener(Clock::DID_CHANGE_TIMELINE, {this, &Self::updateTime});
    _clock->addEventListener({Clock::DID_SEEK_NEXT_TIMELINE, Clock::DID_SEEK_PREV_TIMELINE}, {this, &Self::didSeek});
    OndemandCore::getInstance()->addEventListener(OndemandCoreEvent::DID_INITIALIZE_ONDEMAND,
                                                  {this, &Self::updateName});
    // A clock that already runs won't tell of its start again, so the scene is fetched at once.
    if (_clock->isPlaying())
        updateScene();
}

// What is shown

QString PlayerControllerComponentModel::getOndemandTitle() const
{
    return OndemandDefine::initialized() ? OndemandDefine::getInstance()->ondemandTitle() : QString();
}

int PlayerControllerComponentModel::totalOndemandMsecTime() const
{
    const auto recording = OndemandData::getInstance();
    // Each length loses its fraction before it is added: 1000.7 and 2000.6 give 3000, not 3001.
    // The length of a single scene is cut in the same way in updateScene().
    return numbers::toInt32(std::accumulate(recording->recTimes.begin(), recording->recTimes.end(), 0.0,
                                            [](double sum, double length) { return sum + std::trunc(length); }));
}

void PlayerControllerComponentModel::updateName()
{
    tell(Told::DID_UPDATE_ONDEMAND_NAME, getOndemandTitle());
}

void PlayerControllerComponentModel::updateScene()
{
    const auto recording = OndemandData::getInstance();
    const int scene = _clock->currentScene();
    const QStringList titles = recording->sceneData ? recording->sceneData->title : QStringList();
    // value() gives an empty name for a scene beyond the list of titles, where at() would fail.
    _scene = {
        .name = titles.value(scene), .timeMsec = static_cast<int>(recording->lengthOf(scene)), .sceneIndex = scene};
    tell(Told::DID_UPDATE_SCENE_DATA);
}

void PlayerControllerComponentModel::updateTime(OndemandTimelineManagerEvent& event)
{
    tell(Told::DID_UPDATE_CURRENT_TIME, event.time());
}

void PlayerControllerComponentModel::didStart(OndemandTimelineManagerEvent& event)
{
    // Starting the clock from a given position sets its scene without a DID_CHANGE_SCENE, so the
    // scene is read here too. It comes before the play event so that listeners to that find the
    // right scene.
    updateScene();
    tell(Told::DID_PLAY_ONDEMAND_DATA);
    updateTime(event);
}

void PlayerControllerComponentModel::didPause(OndemandTimelineManagerEvent& event)
{
    // The clock clears its playing flag only after this event, so isPlaying() can still be true
    // for a listener that asks now.
    tell(Told::DID_PAUSE_ONDEMAND_DATA);
    updateTime(event);
}

void PlayerControllerComponentModel::didSeek(OndemandTimelineManagerEvent& event)
{
    // This alone doesn't mean that playback goes on: the clock also seeks back in order to wait
    // there. The play event follows only when it starts.
    tell(Told::DID_SEEK_ONDEMAND_DATA);
    updateTime(event);
}

void PlayerControllerComponentModel::tell(const QString& type, const Value& value)
{
    dispatchEvent(make<Told>(type, value));
}

// What can be done

bool PlayerControllerComponentModel::isPlaying() const
{
    return _clock->isPlaying();
}

void PlayerControllerComponentModel::requestPlay()
{
    _clock->start();
}

void PlayerControllerComponentModel::requestPause()
{
    _clock->pause();
}

void PlayerControllerComponentModel::requestSeek(int timeMs)
{
    _clock->seek(timeMs);
}

double PlayerControllerComponentModel::speedPlayback() const
{
    return _clock->playScale();
}

void PlayerControllerComponentModel::setSpeedPlayback(double speed)
{
    _clock->setPlayScale(speed);
}

}  // namespace aulivo
