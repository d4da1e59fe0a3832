#pragma once

#include <QImage>
#include <optional>

#include "runtime/event/EventSource.h"
#include "runtime/rtmp/MethodTable.h"

namespace aulivo {

class RtmpConnection;

/// What to play of a stream.
struct PlayRange {
    enum class Kind { LiveElseRecorded, LiveOnly, Recorded };

    Kind kind = Kind::LiveElseRecorded;
    double startSeconds = 0;              ///< of a recording
    std::optional<double> lengthSeconds;  ///< none: to the end

    static PlayRange live() { return {Kind::LiveOnly, 0, {}}; }
    static PlayRange recorded(double start = 0, std::optional<double> length = {})
    {
        return {Kind::Recorded, start, length};
    }
};

/// How a playing stream changes over to another one.
struct PlayTransition {
    QString name;
    PlayRange range;
    QString transition;  ///< "reset", "append" or "switch"
    std::optional<double> offsetSeconds;
};

struct StreamStatistics {
    double audioBytesPerSecond = 0;
    double videoBytesPerSecond = 0;
    double maxBytesPerSecond = 0;  ///< the highest fill rate seen lately
    int droppedFrames = 0;
    double dataBytes = 0;  ///< of data messages since the stream was made
};

/// Plays one live or recorded stream: picture, sound and data messages. Belongs to the event thread; decodes on its
/// own. Dispatches StatusEvents ("NetStream.Play.Start", "NetStream.Buffer.Full", …), never inside `play`. Every
/// operation is harmless once the connection has gone.
class PlayStream : public EventSource {
public:
    explicit PlayStream(std::shared_ptr<RtmpConnection> connection);
    ~PlayStream() override;

    void play(const QString& name, PlayRange range = {}, bool reset = true);
    void play(const PlayTransition& transition);
    void stop();  ///< stays usable for another `play`
    void pause();
    void resume();
    void seek(double seconds);
    void close();
    void receiveAudio(bool wanted);
    void receiveVideo(bool wanted);
    void send(const QString& name, const std::vector<Value>& arguments);  ///< a data message to the server

    [[nodiscard]] double volume() const;
    void setVolume(double volume);  ///< 0 to 1
    [[nodiscard]] double bufferTime() const;
    void setBufferTime(double seconds);
    [[nodiscard]] double maxBufferTime() const;
    void setMaxBufferTime(double seconds);  ///< a live stream that holds more catches up; 0: it may hold any length

    [[nodiscard]] double time() const;          ///< seconds; stands still while the buffer is dry
    [[nodiscard]] double bufferLength() const;  ///< seconds
    [[nodiscard]] double framesPerSecond() const;
    [[nodiscard]] std::optional<StreamStatistics> statistics() const;
    [[nodiscard]] const std::shared_ptr<RtmpConnection>& connection() const;

    [[nodiscard]] const std::shared_ptr<MethodTable>& client()
        const;  ///< "onMetaData", "onPlayStatus" and other data messages
    void setClient(std::shared_ptr<MethodTable> methods);

    /// The picture now on show, none before the first. Dispatches "pictureChanged" for each new one.
    [[nodiscard]] QImage picture() const;
    static inline const QString pictureChanged = QStringLiteral("pictureChanged");

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace aulivo
