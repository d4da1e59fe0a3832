#pragma once

#include "business/LiveRoomModel.h"
#include "business/video/StreamPursuit.h"
#include "business/video/VideoComponentModel.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class LiveCore;
class LiveMovieControlModel;
class MoviePlayData;

/// Plays the movie of the live seminar from where it stands, or holds its picture while it is paused. Whoever shows it
/// listens first and then calls `init`.
class LiveMovieVideoComponentModel final : public LiveRoomModel<LiveMovieVideoComponentModel, VideoComponentModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void destroy() override;  ///< takes the control model along
    void init();
    void play() override;

protected:
    void initialize() override;

    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    void playStream(const QString& name) override;
    void netStatusHandler(StatusEvent& event) override;
    void changeReceiveAudioStatus() override;
    void changeReceiveVideoStatus(bool isChageByUser) override;

private:
    void restart();
    void refresh();
    void didGetStatus();
    void didTerminateMovie();
    void didFinishMovie();
    Value onPlayStatus(const std::vector<Value>& arguments);
    void finish();
    void catchUp();

    std::shared_ptr<LiveCore> _core;
    std::shared_ptr<LiveMovieControlModel> _control;
    std::weak_ptr<PlayStream> _refreshed;  // is to begin anew once the center has said where
    bool _isPause = false;                 // as soon as there is a picture
    bool _isComplete = false;              // the present stream has come to its end
    StreamPursuit _pursuit;
    std::shared_ptr<Timer> _pursuitTimer = make<Timer>(1000);
};

}  // namespace aulivo
