#pragma once

#include "business/video/StreamPursuit.h"
#include "business/video/VideoComponentModel.h"
#include "data/recording/OndemandStreamData.h"
#include "ondemand/video/OndemandVideoDataManager.h"

namespace aulivo {

class OndemandTimelineManager;

/// Plays one recorded stream: the one that the OndemandVideoDataManager names, at the place where the clock stands, and
/// rests with the clock. A stream that has not begun yet goes there as soon as it has, wherever the clock is by then.
/// It is muted by its volume alone, so that its sound comes back at once.
class OndemandVideoComponentModel : public VideoComponentModel {
public:
    void setUserData(const std::shared_ptr<UserData>& user) override;  ///< also announces the same one again
    /// To a whole second at normal speed, whatever the present one. Nothing happens before the stream has begun.
    void seek(int seconds);
    /// After the clock, when the network or a refusal has left the stream behind. To be called now and then.
    void catchUp();
    void renewStream();  ///< over a new connection
    /// There is something to play, whether or not the stream could be made.
    [[nodiscard]] virtual bool isStreamStart() const;
    /// Before the clock's speed changes: from now on the files of the next speed are played. They are in the same
    /// places.
    void switchSpeedStream(const std::vector<OndemandStreamData>& current, const std::vector<OndemandStreamData>& next);

protected:
    /// The recording's files of this kind.
    explicit OndemandVideoComponentModel(std::vector<OndemandStreamData> streamDatas)
        : _streamDatas(std::move(streamDatas))
    {
    }
    void initialize() override;

    [[nodiscard]] const std::shared_ptr<OndemandVideoDataManager>& statusManager() const { return _statusManager; }
    [[nodiscard]] const OndemandStreamData* playedFile() const;  ///< none when the recording has no such file

    // What each kind of stream knows
    [[nodiscard]] virtual double getCurrentNetStreamTime(int clockTimeMs) const = 0;  ///< seconds at normal speed
    [[nodiscard]] virtual bool standsStill() const { return false; }                  ///< while the clock goes on

    // What the manager tells
    virtual void didUpdateStream();
    void didSeekStream();
    void didUpdateUid() { report(VideoComponentModelEvent::DID_UPDATE_USER_DATA, userData()); }

    // The stream
    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    void prepare(PlayStream& stream);
    void netStatusOnPlayingNetStreamHandler(StatusEvent& event) override;
    void netStatusHandler(StatusEvent& event) override;
    void changeReceiveAudioStatus() override;
    void changeReceiveVideoStatus(bool isChageByUser) override;

private:
    void began();
    void didStartStream();
    void didPauseStream();
    void followRest();
    [[nodiscard]] double currentSecond() const;  ///< at normal speed
    [[nodiscard]] double dueSecond() const;      ///< the same in the played file, which has that speed already
    [[nodiscard]] bool isInFile(double second) const;
    [[nodiscard]] bool isWhereASeekLeads() const;
    Value onPlayCompleteHandler(const std::vector<Value>& arguments);

    std::shared_ptr<OndemandTimelineManager> _clock;
    std::shared_ptr<OndemandVideoDataManager> _statusManager;
    std::vector<OndemandStreamData> _streamDatas;
    bool _hasBegun = false;    // the server plays the stream, which can be sent elsewhere now
    bool _isJustLate = false;  // it plays from its beginning, and nobody has gone elsewhere
    StreamPursuit _pursuit;
    bool _receivedVideo = true;  // as the stream was told last
};

}  // namespace aulivo
