#pragma once

#include <optional>

#include "data/recording/OndemandDesktopSharingStatusData.h"
#include "data/recording/OndemandMovieEventData.h"
#include "data/recording/OndemandVideoData.h"
#include "data/users/UserData.h"
#include "ondemand/timeline/SceneCursor.h"
#include "ondemand/video/OndemandVideoDataManagerEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// Replays who was seen in a recording, and what else: follows the clock through the events of the scene and tells the
/// stream models what to play from where. Dispatches OndemandVideoDataManagerEvents.
class OndemandVideoDataManager final : public Singleton<OndemandVideoDataManager, EventSource> {
public:
    using Singleton::Singleton;

    void init();  ///< tells everything that is due once more: there is a new model that doesn't know it

    // Never none; without a pid there is nobody
    [[nodiscard]] const std::shared_ptr<UserData>& presenterUserData() const { return _presenter.user; }
    [[nodiscard]] const std::shared_ptr<UserData>& speakerUserData() const { return _speaker.user; }
    // Or none
    [[nodiscard]] const std::shared_ptr<OndemandDesktopSharingStatusData>& sharingData() const { return _sharing.now; }
    [[nodiscard]] const std::shared_ptr<OndemandMovieEventData>& movieData() const { return _movie.now; }

    // Where in its file each stream is at a time of the scene, in seconds at normal speed; 0 without a stream
    [[nodiscard]] double getSeekPresenterSec(int timeMs) const { return secondsOf(_presenter.now, timeMs); }
    [[nodiscard]] double getSeekSpeakerSec(int timeMs) const { return secondsOf(_speaker.now, timeMs); }
    [[nodiscard]] double getSeekSharingSec(int timeMs) const { return secondsOf(_sharing.now, timeMs); }
    [[nodiscard]] double getSeekMovieSec(int timeMs) const { return secondsOf(_movie.now, timeMs); }

    // For the stream models
    void dispatchWillSeekStream() { tell(OndemandVideoDataManagerEvent::WILL_SEEK_STREAM); }
    void didCompletePlayPresenterStream() { tell(OndemandVideoDataManagerEvent::DID_COMPLETE_PLAY_PRESENTER_STREAM); }

protected:
    void initialize() override;

private:
    /// A stream of one kind.
    template <class Record>
    struct Stream {
        std::shared_ptr<Record> now;  // what started it last; none: there is no such stream
        bool isNews = false;          // started since the models were told
        std::optional<QString> told;  // the name that they know; empty when the recording lacks the file
    };

    /// One with a person on it. The models know the pid of the user as its name.
    struct Person : Stream<OndemandVideoData> {
        std::shared_ptr<UserData> user = make<UserData>();
        bool isAVOff = false;
        bool isAudioOff = false;
        bool isVideoOff = false;
    };

    void advance(OndemandTimelineManagerEvent& event);
    void beginAnew(OndemandTimelineManagerEvent& event);
    void changeSpeed(OndemandTimelineManagerEvent& event);

    void initEventObserveData();
    void apply(const std::shared_ptr<OndemandEventData>& event);
    void start(Person& person, const std::shared_ptr<OndemandEventData>& event);
    void switchOff(const OndemandEventData& event, Person& person) const;

    void tellOfStream(auto& stream, const QString& update, const QString& seek);
    void tellOfPerson(Person& person, const QString& update, const QString& seek, const QString& uidUpdate);

    template <class Record>
    [[nodiscard]] static double secondsOf(const std::shared_ptr<Record>& record, int timeMs)
    {
        return record ? record->getSeekPointSec(timeMs) : 0;
    }
    void tell(const QString& type) { dispatchEvent(make<OndemandVideoDataManagerEvent>(type)); }

    std::shared_ptr<OndemandTimelineManager> _clock;
    SceneCursor _events;
    bool _isMoviePaused = false;  // since the models were told
    Person _presenter;
    Person _speaker;
    Stream<OndemandDesktopSharingStatusData> _sharing;
    Stream<OndemandMovieEventData> _movie;
};

}  // namespace aulivo
