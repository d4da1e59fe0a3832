#pragma once

#include <map>
#include <memory>

#include "runtime/rtmp/RtmpMessage.h"
#include "runtime/value/Value.h"

namespace aulivo::service {

class PeerStream;

/// A live stream of an application: what its publisher sends goes to all its players, and is kept for the test.
class LiveStream {
public:
    explicit LiveStream(QString name) : _name(std::move(name)) {}

    [[nodiscard]] const QString& name() const { return _name; }
    /// None when off the air, and while a camera of the service's own is on it.
    [[nodiscard]] const std::shared_ptr<PeerStream>& publisher() const { return _publisher; }
    [[nodiscard]] const std::vector<std::shared_ptr<PeerStream>>& players() const { return _players; }

    /// To all players, as if a publisher had sent it.
    void send(const std::vector<Value>& values);  ///< a data message, its name first
    void send(const RtmpMessage& media);
    void goOnAir();
    void goOffAir();
    /// Other streams that show the same. They must be there as long as this one.
    void setCopies(std::vector<LiveStream*> copies);
    void loseViewers() { _players.clear(); }  ///< those of now get nothing more of it, and aren't told

    // For the streams of clients
    [[nodiscard]] bool publish(const std::shared_ptr<PeerStream>& publisher);  ///< false when there is one already
    void unpublish(const PeerStream* publisher);
    void join(const std::shared_ptr<PeerStream>& player);
    void leave(const PeerStream* player);

    bool hasPictures = true;          ///< a camera may be pulled out while the microphone goes on
    bool greetsWithPictures = false;  ///< with all since the last key frame, as some servers do

private:
    void keep(const RtmpMessage& picture);
    void forgetWhatNewcomersGet();
    void notifyPlayers(const QString& code, const QString& description);

    QString _name;
    std::shared_ptr<PeerStream> _publisher;
    std::vector<std::shared_ptr<PeerStream>> _players;
    std::vector<LiveStream*> _copies;
    std::vector<Value> _metaData;                              // for players that come later
    std::map<RtmpMessage::Type, RtmpMessage> _decoderHeaders;  // likewise
    std::vector<RtmpMessage> _picturesSinceKeyFrame;           // likewise
    std::uint32_t _timestamp = 0;
};

}  // namespace aulivo::service
