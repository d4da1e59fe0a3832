#pragma once

#include "business/video/VideoComponentModel.h"
#include "data/recording/OndemandStreamData.h"
#include "ondemand/video/OndemandVideoDataManager.h"

namespace aulivo {

/// Plays one recorded stream as the OndemandVideoDataManager tells: from where, and no further while the clock rests.
/// It is muted by its volume alone, so that its sound comes back at once.
class OndemandVideoComponentModel : public VideoComponentModel {
public:
    void destroy() override;

    void setUserData(const std::shared_ptr<UserData>& user) override;  ///< also announces the same one again
    /// To a whole second at normal speed, whatever the present one.
    virtual void seek(int seconds);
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
    [[nodiscard]] virtual bool isStreamStart() const;                                 ///< there is something to play
    [[nodiscard]] virtual double getCurrentNetStreamTime(int clockTimeMs) const = 0;  ///< seconds at normal speed

    // What the manager tells
    virtual void didUpdateStream(const OndemandVideoDataManagerEvent& event);
    void didSeekStream(const OndemandVideoDataManagerEvent& event);
    void didUpdateUid() { report(VideoComponentModelEvent::DID_UPDATE_USER_DATA, userData()); }
    virtual void didStartStream();
    void didPauseStream();

    // The stream
    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    void prepare(PlayStream& stream);
    void netStatusOnPlayingNetStreamHandler(StatusEvent& event) override;
    void netStatusHandler(StatusEvent& event) override;
    void changeReceiveAudioStatus() override;
    void changeReceiveVideoStatus(bool isChageByUser) override;

private:
    void began();
    Value onPlayCompleteHandler(const std::vector<Value>& arguments);

    std::shared_ptr<OndemandVideoDataManager> _statusManager;
    std::vector<OndemandStreamData> _streamDatas;
    double _seekTimeWhenStart = 0;  // seconds
    bool _receivedVideo = true;     // as the stream was told last
    bool _isRecovering = false;     // from a seek that the server refused
};

}  // namespace aulivo
