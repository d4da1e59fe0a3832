#pragma once

#include "business/video/VideoComponentModelEvent.h"
#include "core/Notification.h"
#include "data/ComponentModel.h"
#include "data/users/UserData.h"

namespace aulivo {

class PlayStream;
class StatusEvent;

/// The model behind a seat: one stream and the user who is seen and heard on it. What the stream receives and how loud
/// it plays follows from the user's modes and from the switches of the VideoPlayModeManager. It owns the stream and
/// closes it when another one takes its place. Dispatches VideoComponentModelEvents and passes on what the stream
/// itself tells (StatusEvents).
class VideoComponentModel : public ComponentModel {
public:
    void destroy() override;  ///< also leaves the VideoPlayModeManager

    // What plays; none: nothing, nobody
    [[nodiscard]] std::shared_ptr<PlayStream> ns() const { return _ns; }
    void setNs(const std::shared_ptr<PlayStream>& stream);
    [[nodiscard]] const std::shared_ptr<UserData>& userData() const { return _userData; }
    virtual void setUserData(const std::shared_ptr<UserData>& user);
    [[nodiscard]] virtual QString streamName() const;
    /// Of the bitrate that plays; empty for a stream that has but one.
    [[nodiscard]] static QString bitrateName(const std::shared_ptr<PlayStream>& stream);

    virtual void play();
    void stop();
    void pause();  ///< until the next `play` or stream
    void clear();  ///< nobody is seen here any more
    virtual void resetStream();
    [[nodiscard]] bool pausing() const { return _pausing; }
    [[nodiscard]] virtual bool isUserAwaited() const { return false; }  ///< though there should be something to see

    // What is received: both the model and the switches must allow it
    [[nodiscard]] bool receiveAudio() const { return _receiveAudio && staticReceiveAudio(); }
    [[nodiscard]] bool receiveVideo() const { return _receiveVideo && _staticReceiveVideo; }
    void setReceiveAudio(bool receives);  ///< applies it to the stream even if it is nothing new; likewise the next
    void setReceiveVideo(bool receives);
    [[nodiscard]] virtual bool staticReceiveAudio() const { return _staticReceiveAudio; }
    [[nodiscard]] bool staticReceiveVideo() const { return _staticReceiveVideo; }
    virtual void setStaticReceiveAudio(bool receives);
    void setStaticReceiveVideo(bool receives);

protected:
    void initialize() override;
    void report(const QString& type, const Value& value = {});

    // The stream
    [[nodiscard]] virtual std::shared_ptr<PlayStream> createNetStream();  ///< for `resetStream`; throws Error here
    virtual void playStream(const QString& name);
    virtual void closeNetStream();
    void passOnStatusOf(PlayStream& stream);
    virtual void netStatusOnPlayingNetStreamHandler(StatusEvent& event);  ///< up to its start or failure
    virtual void netStatusHandler(StatusEvent& /*event*/) {}              ///< each that is passed on
    [[nodiscard]] static bool isFailure(const StatusEvent& event);        ///< the stream can't be played

    // The user
    virtual void changeUser(const std::shared_ptr<UserData>& user);
    void clearUserData();
    virtual void didChangeVideoOffHandler() { applyReceiveVideo(); }

    // What the user's modes call for
    virtual void applyReceiveAudio();
    virtual void applyReceiveVideo();
    virtual void applyAudioVolume();

    // What the stream is told
    [[nodiscard]] virtual std::shared_ptr<PlayStream> receiver() const { return _ns; }  ///< that will play on
    virtual void changeReceiveAudioStatus();
    virtual void changeReceiveVideoStatus(bool isChageByUser);  ///< by a switch, not by the model
    [[nodiscard]] virtual bool enableReceiveAudioData() const { return staticReceiveAudio(); }  ///< though maybe muted
    /// Though the user wants to see them, they may rest for a while.
    [[nodiscard]] virtual bool enableReceivePicturesOf(const PlayStream& /*stream*/) const { return receiveVideo(); }
    virtual void changeSound(bool on);

    // Who watches how well the stream arrives; live models have an observer
    virtual void applyObservationStatus();
    virtual void addObservation(const std::shared_ptr<PlayStream>& /*stream*/) {}
    virtual void removeObservation(const std::shared_ptr<PlayStream>& /*stream*/) {}
    virtual void startObservation() {}
    virtual void stopObservation() {}

private:
    void didChangeAVOff();
    void passOn(StatusEvent& event);
    void onWillDisconnectSeminar();

    std::shared_ptr<PlayStream> _ns;
    std::shared_ptr<UserData> _userData;
    bool _receiveAudio = true;
    bool _staticReceiveAudio = true;
    bool _receiveVideo = true;
    bool _staticReceiveVideo = true;
    bool _pausing = false;
};

}  // namespace aulivo
