#pragma once

#include "business/LiveRoomModel.h"
#include "business/video/LiveMovieStatusEvent.h"
#include "net/ConnectionProxy.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectLiveMovieAction;
class ConnectionKeeper;
class LiveServerConnectionManager;
class RemoteEvent;

/// The movie that the hosts play into the live seminar: where it stands, the connection to its server, and the hosts'
/// commands. Dispatches LiveMovieStatusEvents, LiveMovieServerConnectEvents, for hosts also
/// LiveMovieServerRequestResultEvents and LiveMovieAudienceFinishEvents.
class LiveMovieControlModel final : public LiveRoomModel<LiveMovieControlModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void destroy() override;

    [[nodiscard]] const std::shared_ptr<MoviePlayData>& currentMovieData() const { return _movie; }  ///< none at first
    [[nodiscard]] int status() const;       ///< of MoviePlayData; neutral: there is no movie
    [[nodiscard]] double position() const;  ///< the second that everybody sees now
    void setCurrentMovieData(const std::shared_ptr<MoviePlayData>& movie);
    void init();  ///< for who plays the movie: only from now on the model connects and tells of the movie

    void close();  ///< the connection, until the movie goes on

    // For hosts, who have no screen for it here yet; others are ignored
    void playMovie(const QString& movieFileHash, double durationMilliSec, bool withPresenterVideo,
                   double offsetMilliSec);
    void startSeminarAndMovie(const QString& movieFileHash, double durationMilliSec, bool withPresenterVideo,
                              double offsetMilliSec, bool publish, bool rec);
    void pauseMovie(double offsetMilliSec);
    void stopMovie();

    // Questions and news for the center
    void getCurrentMovieStatus();
    void requestFinishPlayingMovieStatus();  ///< how many have seen all of it
    void noticeFinishPlayingMovie();         ///< this member of the audience has

protected:
    void initialize() override;

private:
    using Answer = ConnectionProxy::Answer;
    using ResultHandler = ConnectionProxy::ResultHandler;

    [[nodiscard]] bool goesOnAs(const MoviePlayData& told) const;
    void apply();
    void checkPosition();
    void connect();
    void didConnect();
    void didNotConnect();
    void didLose();
    void willDisconnectSeminar();

    void order(const QString& command, const ConnectionProxy::Arguments& arguments = {});
    [[nodiscard]] std::vector<std::pair<QString, ResultHandler>> resultHandlers();
    void tellResult(const QHash<int, QString>& events, const Answer& answer, const QString& complaint);
    void didStart(const Answer& answer);
    void didPause(const Answer& answer);
    void didStop(const Answer& answer);
    void didGetStatus(const RemoteEvent& event);
    void didFinishForAudience(const RemoteEvent& event);

    std::shared_ptr<MoviePlayData> _movie;
    double _movieSinceMs = 0;  // when its status was told
    bool _isInitialized = false;
    std::shared_ptr<Timer> _question = make<Timer>(0, 1);  // to the center, where the movie is
    std::shared_ptr<ConnectLiveMovieAction> _connectAction;
    std::shared_ptr<ConnectionKeeper> _keeper;  // while there is something to play
    std::shared_ptr<LiveServerConnectionManager> _center;
};

}  // namespace aulivo
