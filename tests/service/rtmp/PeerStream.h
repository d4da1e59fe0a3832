#pragma once

#include "runtime/object/Object.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/value/Value.h"

namespace aulivo::service {

class LiveStream;
class RecordingPlayer;
class RtmpPeer;

/// One stream of a connected client: it publishes, plays something live or recorded, or idles.
class PeerStream final : public Object {
public:
    PeerStream(RtmpPeer& peer, std::uint32_t number);

    [[nodiscard]] std::uint32_t number() const { return _number; }
    [[nodiscard]] const QString& name() const { return _name; }  ///< as last played or published, without its query
    [[nodiscard]] const QString& query() const { return _query; }
    [[nodiscard]] std::uint32_t bufferMs() const { return _bufferMs; }  ///< as the client said

    // What the client sent on it
    [[nodiscard]] const std::vector<std::vector<Value>>& data() const { return _data; }  ///< names first
    [[nodiscard]] const std::vector<RtmpMessage>& media() const { return _media; }

    void sendStatus(const QString& code, const QString& description = {}, const QString& level = "status");
    void sendPlayStatus(const QString& code, const std::vector<Value::Entry>& more = {});
    void sendData(const std::vector<Value>& values);  ///< at the time of the last message
    void send(const RtmpMessage& message);            ///< sound and picture only if the client wants them
    void sendLive(
        const RtmpMessage& message);  ///< likewise; leaves out pictures up to a key frame at first and on a slow line
    void sendControl(controlMessage::Event event);
    [[nodiscard]] qint64 bytesToSend() const;

    // From the client's connection
    void handleCommand(const QString& name, const std::vector<Value>& arguments);
    void handleData(const std::vector<Value>& values);
    void handleMedia(const RtmpMessage& media);
    void setBufferMs(std::uint32_t ms);
    void playAgain();  ///< a live stream that its client plays: it may flow now, or no longer
    void close();

private:
    using Arguments = std::vector<Value>;

    void play(const Arguments& arguments);
    void playTransition(const Arguments& arguments);
    void publish(const Arguments& arguments);
    void pause(const Arguments& arguments);
    void seek(const Arguments& arguments);
    [[nodiscard]] bool hasNoRoomForAnswers() const;
    void receiveAudio(const Arguments& arguments);
    void receiveVideo(const Arguments& arguments);
    void closeStream(const Arguments& arguments);

    void setName(const QString& nameWithQuery);
    void playLive();
    void playRecording(double startMs, double lengthMs);
    void changeOver(const Value& options);

    RtmpPeer& _peer;
    const std::uint32_t _number;
    QString _name;
    QString _query;
    LiveStream* _live = nullptr;  // published or played; the application keeps it
    std::shared_ptr<RecordingPlayer> _recording;
    std::uint32_t _bufferMs = 100;
    std::uint32_t _timestamp = 0;
    bool _wantsAudio = true;
    bool _wantsVideo = true;
    bool _awaitsKeyFrame = true;
    std::vector<std::vector<Value>> _data;
    std::vector<RtmpMessage> _media;
};

}  // namespace aulivo::service
