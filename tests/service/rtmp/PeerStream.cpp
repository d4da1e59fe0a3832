/*
 * Carries out the commands a client gives on one of its streams, and sends it the answers and the
 * media. Playing and publishing both close what went on before, so a stream has either a live
 * stream or a recording player, not both. Recorded messages come straight to send, which leaves
 * out unwanted sound and picture and keeps the time for later data messages; sendLive first drops
 * pictures that a slow line can't take. What the client itself sends is passed on to the live
 * stream only while this stream is its publisher.
 */
#include "service/rtmp/PeerStream.h"

#include "runtime/amf/AmfReader.h"
#include "service/rtmp/LiveStream.h"
#include "service/rtmp/RecordingPlayer.h"
#include "service/rtmp/RtmpApplication.h"
#include "service/rtmp/RtmpPeer.h"
#include "service/rtmp/mediaKind.h"

namespace aulivo::service {
namespace {

// What "play" may carry in place of a start
constexpr double liveElseRecorded = -2000;
constexpr double liveOnly = -1000;

constexpr qint64 mostLiveBytesUnderway = 256 * 1024;

// An argument left out reads as an empty value, so the handlers need not check how many the client
// sent.
Value at(const std::vector<Value>& arguments, std::size_t index)
{
    return index < arguments.size() ? arguments[index] : Value();
}

double numberOr(const Value& value, double other)
{
    return value.isNumber() ? value.toNumber() : other;
}

}  // namespace

PeerStream::PeerStream(RtmpPeer& peer, std::uint32_t number) : _peer(peer), _number(number) {}

void PeerStream::sendStatus(const QString& code, const QString& description, const QString& level)
{
    const auto info =
        Value::record({{"level", level}, {"code", code}, {"description", description}, {"details", _name}});
    _peer.sendCommand("onStatus", 0, {nullptr, info}, _number);
}

// Unlike sendStatus this goes out as a data message, so it carries the time of the last message
// and keeps its place among the media.
void PeerStream::sendPlayStatus(const QString& code, const std::vector<Value::Entry>& more)
{
    auto info = Value::record({{"level", "status"}, {"code", code}});
    for (const auto& [key, value] : more)
        info.set(key, value);
    sendData({"onPlayStatus", info});
}

void PeerStream::sendData(const std::vector<Value>& values)
{
    _peer.sendData(values, _number, _timestamp);
}

void PeerStream::send(const RtmpMessage& message)
{
    using enum RtmpMessage::Type;
    // Set before anything is left out, so that data sent afterwards gets the current time even
    // when the client wants neither sound nor picture. The data message below depends on it too,
    // since sendData stamps it with this time.
    _timestamp = message.timestamp;
    if (message.type == DataAmf0)
        return sendData(AmfReader(message.body, AmfVersion::Amf0).readAll());
    const bool isUnwanted = (message.type == Audio && !_wantsAudio) || (message.type == Video && !_wantsVideo);
    if (isUnwanted && !isDecoderHeader(message))  // who wants it again needs that
        return;
    // The message may be shared with other receivers or belong to a recording, so only a copy gets
    // this stream's number.
    auto mine = message;
    mine.streamId = _number;
    _peer.send(mine);
}

void PeerStream::sendLive(const RtmpMessage& message)
{
    if (message.type == RtmpMessage::Type::Video && !isDecoderHeader(message)) {
        // Once more than 262144 bytes wait, pictures are dropped until a key frame comes while the
        // line has room again. With 300 KiB waiting even a key frame is dropped; at 100 KiB a
        // picture that builds on others still is, and the next key frame goes out and ends the
        // gap. Sound and decoder headers aren't held back here.
        const bool isLineTooSlow = bytesToSend() > mostLiveBytesUnderway;
        _awaitsKeyFrame = isLineTooSlow || (_awaitsKeyFrame && !isKeyFrame(message));
        if (_awaitsKeyFrame)
            return;
    }
    send(message);
}

void PeerStream::sendControl(controlMessage::Event event)
{
    _peer.send(controlMessage::userControl(event, {_number}));
}

qint64 PeerStream::bytesToSend() const
{
    return _peer.link().bytesToSend();
}

void PeerStream::handleCommand(const QString& name, const Arguments& arguments)
{
    using Handler = void (PeerStream::*)(const Arguments&);
    static const QHash<QString, Handler> handlers = {
        {"play", &PeerStream::play},
        {"play2", &PeerStream::playTransition},
        {"publish", &PeerStream::publish},
        {"pause", &PeerStream::pause},
        {"seek", &PeerStream::seek},
        {"receiveAudio", &PeerStream::receiveAudio},
        {"receiveVideo", &PeerStream::receiveVideo},
        {"closeStream", &PeerStream::closeStream},
    };
    // A name that isn't in the table gives a null handler, and the command is passed over without
    // an answer.
    if (const auto handler = handlers.value(name))
        (this->*handler)(arguments);
}

void PeerStream::handleData(const Arguments& values)
{
    if (_peer.keepsHistory())
        _data.push_back(values);
    if (!_live || _live->publisher().get() != this)
        return;
    // Encoders wrap the description of a stream into a request to keep it for later players.
    const bool wrapped = at(values, 0).looselyEquals("@setDataFrame");
    // The wrapper's name is cut off, so players get the description's own name first. The match
    // above means there is at least one value, so begin() + 1 is valid.
    _live->send(wrapped ? Arguments(values.begin() + 1, values.end()) : values);
}

void PeerStream::handleMedia(const RtmpMessage& media)
{
    if (_peer.keepsHistory())
        _media.push_back(media);
    if (_live && _live->publisher().get() == this)
        _live->send(media);
}

void PeerStream::setBufferMs(std::uint32_t ms)
{
    // Kept here as well, because a player made later starts with it.
    _bufferMs = ms;
    if (_recording)
        _recording->setBufferLength(ms);
}

void PeerStream::close()
{
    // Holds this object until the end, even if leaving the live stream drops the last other
    // reference to it. _live is emptied before the calls, so a nested close finds nothing left to
    // do.
    const auto self = share(this);
    _recording.reset();
    if (auto* live = std::exchange(_live, nullptr)) {
        live->leave(this);
        live->unpublish(this);
    }
}

void PeerStream::play(const Arguments& arguments)
{
    close();
    if (at(arguments, 0).isBoolean())
        return sendStatus("NetStream.Play.Stop", "Stopped playing.");

    setName(at(arguments, 0).toText());
    auto& application = _peer.application();
    // A start of 5000 asks for the recording from 5 s on, and -1000 for the live stream alone.
    // With -2000, or none, a recording is played from 0 unless somebody is publishing under that
    // name; if there is no recording either, the client joins the live stream and waits for a
    // publisher. So a name that isn't empty is only refused when the start is 0 or more and no
    // recording exists.
    const auto startMs = numberOr(at(arguments, 1), liveElseRecorded);
    const bool recorded = application.recording(_name) != nullptr;
    const bool live = startMs == liveOnly || (startMs < 0 && (!recorded || application.stream(_name).publisher()));
    if (_name.isEmpty() || (!live && !recorded))
        return sendStatus("NetStream.Play.StreamNotFound", u"Failed to play "_s + _name, "error");

    if (!live)
        sendControl(controlMessage::StreamIsRecorded);
    sendControl(controlMessage::StreamBegin);
    // A reset flag that is left out counts as true.
    if (at(arguments, 3).isNothing() || at(arguments, 3).truth())
        sendStatus("NetStream.Play.Reset", u"Playing and resetting "_s + _name);
    sendStatus("NetStream.Play.Start", u"Started playing "_s + _name);
    if (live)
        playLive();
    else
        playRecording(std::max(0.0, startMs), numberOr(at(arguments, 2), -1));
}

void PeerStream::playTransition(const Arguments& arguments)
{
    const auto options = at(arguments, 0);
    const auto name = options["streamName"].toText();
    const bool known = _live || _peer.application().recording(name);
    // These options count in seconds and play in milliseconds: a start left out becomes -2 * 1000,
    // which is liveElseRecorded, and a length left out stays negative, which means no limit.
    // Without anything playing there is nothing to change over from, so that is a plain play as
    // well.
    if (options["transition"].looselyEquals("reset") || !(_live || _recording))
        return play({name, numberOr(options["start"], -2) * 1000, numberOr(options["len"], -1) * 1000});
    if (!known)
        return sendStatus("NetStream.Play.Failed", u"No stream "_s + name, "error");
    // Has to come before changeOver, which looks up the new stream or recording by _name.
    setName(name);
    sendStatus("NetStream.Play.Transition", u"Changing over to "_s + name);
    changeOver(options);
}

// A live stream is changed at once and reported here. For a recording the player reports it when
// it takes over. An offset of 12.5 becomes 12500 ms; one that is left out or negative lets the
// player change as soon as it can.
void PeerStream::changeOver(const Value& options)
{
    if (_live) {
        _live->leave(this);
        playLive();
        return sendPlayStatus("NetStream.Play.TransitionComplete");
    }
    const auto recording = _peer.application().recording(_name);
    const auto offset = numberOr(options["offset"], -1);
    if (options["transition"].looselyEquals("append"))
        _recording->append(recording);
    else
        _recording->switchTo(recording, offset < 0 ? std::nullopt : std::optional(offset * 1000));
}

void PeerStream::publish(const Arguments& arguments)
{
    close();
    setName(at(arguments, 0).toText());
    auto& live = _peer.application().stream(_name);
    if (_name.isEmpty() || !live.publish(share(this)))
        return sendStatus("NetStream.Publish.BadName", _name + u" is already published."_s, "error");
    // Set only after the stream has accepted this publisher; after a refusal it stays null from
    // close(), and media sent by the client goes nowhere.
    _live = &live;
    sendControl(controlMessage::StreamBegin);
    sendStatus("NetStream.Publish.Start", _name + u" is now published."_s);
}

void PeerStream::pause(const Arguments& arguments)
{
    const bool paused = at(arguments, 0).truth();
    // With too much waiting on the line the whole connection is closed, not just this stream.
    if (hasNoRoomForAnswers())
        return _peer.close();
    if (_recording)
        _recording->pause(paused);
    sendStatus(paused ? "NetStream.Pause.Notify" : "NetStream.Unpause.Notify");
}

void PeerStream::seek(const Arguments& arguments)
{
    if (!_recording)
        return sendStatus("NetStream.Seek.Failed", "Only recordings can be searched.", "error");
    if (hasNoRoomForAnswers())
        return _peer.close();
    // The answers go first, because the player's seek sends messages from the new place before it
    // returns.
    sendStatus("NetStream.Seek.Notify");
    sendControl(controlMessage::StreamBegin);
    _recording->seek(std::max(0.0, at(arguments, 0).toNumber()));
}

/// Some servers hang up then on who asks for something else.
bool PeerStream::hasNoRoomForAnswers() const
{
    return _recording && _recording->isLineFull();
}

void PeerStream::receiveAudio(const Arguments& arguments)
{
    _wantsAudio = at(arguments, 0).truth();
}

void PeerStream::receiveVideo(const Arguments& arguments)
{
    _wantsVideo = at(arguments, 0).truth();
    // Pictures were left out in the meantime, and those that follow can't be decoded without them,
    // so live video resumes at a key frame.
    _awaitsKeyFrame = true;
}

void PeerStream::closeStream(const Arguments&)
{
    // Has to be found out before close(), which empties _live. The name outlasts it and can still
    // be used below.
    const bool published = _live && _live->publisher().get() == this;
    close();
    if (published)
        sendStatus("NetStream.Unpublish.Success", _name + u" is now unpublished."_s);
}

void PeerStream::setName(const QString& nameWithQuery)
{
    // Only the first question mark divides: "a?b?c" gives the name "a" and the query "b?c".
    _name = nameWithQuery.section(u'?', 0, 0);
    _query = nameWithQuery.section(u'?', 1);
}

void PeerStream::playLive()
{
    _awaitsKeyFrame = true;
    // Set even if the stream doesn't flow to this client, so that playAgain can ask carries once
    // more and join then.
    _live = &_peer.application().stream(_name);
    const auto& carries = _peer.application().carries;
    if (!carries || carries(_peer, _name))
        _live->join(share(this));
}

void PeerStream::playAgain()
{
    if (!_live || _live->publisher().get() == this)
        return;
    _live->leave(this);
    playLive();
}

void PeerStream::playRecording(double startMs, double lengthMs)
{
    _recording = make<RecordingPlayer>(*this, _peer.lineShares(), _peer.application().recordingCustoms,
                                       _peer.application().repeatsRecordings);
    // Needed before play, which at once sends as much as the buffer length allows.
    _recording->setBufferLength(_bufferMs);
    _recording->play(_peer.application().recording(_name), startMs,
                     lengthMs < 0 ? std::nullopt : std::optional(lengthMs));
}

}  // namespace aulivo::service
