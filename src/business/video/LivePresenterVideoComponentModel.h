#pragma once

#include "business/video/LiveUserVideoComponentModel.h"
#include "business/video/PictureRest.h"

namespace aulivo {

class LiveDesktopSharingStatusDataManager;
class LiveMovieControlModel;
class RemoteEvent;

/// Whoever presents. The picture and sound may come from an external encoder in several bitrates, and make room for a
/// movie or a shared desktop. Passes on the DynamicStreamEvents of its stream.
class LivePresenterVideoComponentModel final : public LiveUserVideoComponentModel {
public:
    // Seconds that people who talk along may hear the presenter late
    static constexpr double PUBLISHERS_DEFAULT_BUFFER_TIME_SECOND = 0;
    static constexpr double PUBLISHERS_WITH_FMLE_BUFFER_TIME_SECOND = 0.1;
    static constexpr double SPEAKERS_BUFFER_TIME_SECOND = 0.1;  ///< with a microphone that hears the loudspeakers

    void resetStream() override;
    [[nodiscard]] bool useLocalCameraAsVideoSource() const override;
    [[nodiscard]] bool staticReceiveAudio() const override;
    [[nodiscard]] bool isReplaced() const;  ///< by a shared desktop or a movie

protected:
    void initialize() override;

    [[nodiscard]] std::shared_ptr<UserData> targetUserData() const override;
    [[nodiscard]] QString streamNameOf(const UserData& user) const override;
    [[nodiscard]] double bufferTime() const override;
    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    [[nodiscard]] std::shared_ptr<PlayStream> createNetStreamForReady(const UserData& user) override;
    void closeNetStream() override;

    [[nodiscard]] bool enableReceiveVideo() const override;
    [[nodiscard]] bool enableReceiveAudio() const override;
    [[nodiscard]] bool enableReceiveAudioData() const override;
    [[nodiscard]] bool enableReceivePicturesOf(const PlayStream& stream) const override;

    void willUpdateRemoteUserHandler(const UserListEvent& event) override;
    void didChangePublishingHandler() override;

    [[nodiscard]] std::shared_ptr<LiveStreamObserver> createObserver(const std::shared_ptr<PlayStream>& stream,
                                                                     const QString& name) const override;
    void setObserver(const std::shared_ptr<LiveStreamObserver>& observer) override;
    void removeObservation(const std::shared_ptr<PlayStream>& stream) override;
    void startObservation() override;
    void stopObservation() override;

private:
    void followUsers();
    void followSubstitutes();

    void didReadyPresenter(const UserListEvent& event);
    void willChangeMovieStatus(const RemoteEvent& event);
    void didChangeMovie();
    [[nodiscard]] bool isReplacedByDesktop() const;
    [[nodiscard]] bool isReplacedByMovie() const;
    [[nodiscard]] bool restsForMovie() const;

    void keepInTime();

    std::shared_ptr<LiveMovieControlModel> _movie;
    std::shared_ptr<LiveDesktopSharingStatusDataManager> _desktop;
    std::shared_ptr<Timer> _looksAtLine = make<Timer>(1000);
    PictureRest _pictureRest;                    // of the stream that plays
    std::optional<std::uint32_t> _bitrateIndex;  // with which the next stream of several bitrates begins
    bool _isWillStopMovie = false;               // announced, but the movie is still to be seen
};

}  // namespace aulivo
