/*
 * Passes on what is sent to a stream to its players and, through the same methods, to its copies.
 * On the way it remembers meta data, decoder headers and, if wanted, recent pictures, which join()
 * replays to newcomers. Going off the air forgets them. Copies pass things on to their own copies,
 * so they must not form a circle.
 */
#include "service/rtmp/LiveStream.h"

#include "runtime/amf/AmfReader.h"
#include "service/rtmp/PeerStream.h"
#include "service/rtmp/mediaKind.h"

namespace aulivo::service {

void LiveStream::send(const std::vector<Value>& values)
{
    if (!values.empty() && values.front().looselyEquals("onMetaData"))
        _metaData = values;
    // Goes through a copy of the list, as a player may leave or join while it is being served.
    for (const auto& player : std::vector(_players))
        player->sendData(values);
    for (auto* copy : _copies)
        copy->send(values);
}

void LiveStream::send(const RtmpMessage& media)
{
    // Before anything is kept, so newcomers don't get these pictures either.
    if (media.type == RtmpMessage::Type::Video && !hasPictures)
        return;
    if (media.type == RtmpMessage::Type::DataAmf0)
        return send(AmfReader(media.body, AmfVersion::Amf0).readAll());
    _timestamp = media.timestamp;
    // One header is kept for each type, the newest. They don't count as pictures, so a key frame
    // doesn't clear them.
    if (isDecoderHeader(media))
        _decoderHeaders[media.type] = media;
    else if (media.type == RtmpMessage::Type::Video)
        keep(media);
    for (const auto& player : std::vector(_players))
        player->sendLive(media);
    for (auto* copy : _copies)
        copy->send(media);
}

void LiveStream::goOnAir()
{
    notifyPlayers("NetStream.Play.PublishNotify", _name + u" is now published."_s);
}

void LiveStream::goOffAir()
{
    forgetWhatNewcomersGet();
    notifyPlayers("NetStream.Play.UnpublishNotify", _name + u" is now unpublished."_s);
}

void LiveStream::setCopies(std::vector<LiveStream*> copies)
{
    // Former copies forget before the new ones are filled, so a stream in both lists ends up with
    // the current data.
    for (auto* former : std::exchange(_copies, std::move(copies)))  // somebody else may be seen there next
        former->forgetWhatNewcomersGet();
    for (auto* copy : _copies) {  // it may be on the air already
        if (!_metaData.empty())
            copy->send(_metaData);
        for (auto& [type, header] : _decoderHeaders) {
            // A header may be from the very start. Sent at 60000 with its own time of 0, it would
            // throw the player's clock back.
            header.timestamp = _timestamp;
            copy->send(header);
        }
    }
}

bool LiveStream::publish(const std::shared_ptr<PeerStream>& publisher)
{
    // The same publisher may publish again, which is announced again.
    if (_publisher && _publisher != publisher)
        return false;
    _publisher = publisher;
    goOnAir();
    return true;
}

void LiveStream::unpublish(const PeerStream* publisher)
{
    // Without the check for null, a null argument would match an absent publisher and take the
    // service's own camera off the air.
    if (!publisher || _publisher.get() != publisher)
        return;
    _publisher.reset();
    goOffAir();
}

void LiveStream::join(const std::shared_ptr<PeerStream>& player)
{
    _players.push_back(player);
    if (!_metaData.empty())
        player->sendData(_metaData);
    // Headers go before pictures, which can't be decoded without them.
    for (auto& [type, header] : _decoderHeaders) {
        header.timestamp = _timestamp;
        player->sendLive(header);
    }
    for (const auto& picture : _picturesSinceKeyFrame)
        player->send(picture);
}

void LiveStream::keep(const RtmpMessage& picture)
{
    // A key frame needs nothing before it. After a key frame and two more pictures three are kept;
    // the next key frame leaves one.
    if (isKeyFrame(picture))
        _picturesSinceKeyFrame.clear();
    if (greetsWithPictures)
        _picturesSinceKeyFrame.push_back(picture);
}

void LiveStream::forgetWhatNewcomersGet()
{
    _metaData.clear();
    _decoderHeaders.clear();
    _picturesSinceKeyFrame.clear();
}

void LiveStream::leave(const PeerStream* player)
{
    std::erase_if(_players, [&](const auto& other) { return other.get() == player; });
}

void LiveStream::notifyPlayers(const QString& code, const QString& description)
{
    for (const auto& player : std::vector(_players))
        player->sendStatus(code, description);
    for (auto* copy : _copies)
        copy->notifyPlayers(code, description);
}

}  // namespace aulivo::service
