/*
 * Offers a table of named functions that push arbitrary bytes through the parsers for AMF, RTMP,
 * FLV, HTTP answers, remoting packets, HTML, JSON and XML. Some only decode and drop the result;
 * others write what they read, read it again and compare, or check that the result is sound in
 * itself. Two entries go further and let an RtmpServer send the bytes to a connected client. The
 * entries are wrapped in tolerantly, which tells a proper refusal of bad input from a
 * contradiction found by expect.
 */
#include "fuzz/Readers.h"

#include <QBuffer>
#include <stdexcept>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/encoding/Json.h"
#include "runtime/encoding/XmlNode.h"
#include "runtime/http/RemotingPacket.h"
#include "runtime/media/codecs/AudioDecoder.h"
#include "runtime/media/codecs/VideoDecoder.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/object/Error.h"
#include "runtime/rtmp/AggregateMessage.h"
#include "runtime/rtmp/ChunkReader.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/Handshake.h"
#include "runtime/rtmp/HttpAnswerReader.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/RtmpValues.h"
#include "runtime/rtmp/SharedObject.h"
#include "runtime/rtmp/SharedObjectMessage.h"
#include "runtime/text/StyledText.h"
#include "service/media/FlvReader.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

void expect(bool holds, const char* what)
{
    if (!holds)
        throw std::logic_error(what);
}

QByteArray write(const std::vector<Value>& values, AmfVersion version)
{
    AmfWriter writer(version);
    for (const Value& value : values)
        writer.write(value);
    return writer.bytes();
}

/// What was read can be written, and then reads as the same again.
void expectLasting(const std::vector<Value>& values, AmfVersion version)
{
    // The input may encode a value in more than one way, so it is not compared itself: the first
    // writing sets the norm and the second must match it. Comparing bytes also copes with NaN,
    // which never equals itself.
    const QByteArray written = write(values, version);
    expect(write(AmfReader(written, version).readAll(), version) == written, "values change on their way");
}

void readAmf(const QByteArray& bytes, AmfVersion version)
{
    const std::vector<Value> values = AmfReader(bytes, version).readAll();
    // The text is dropped; the call is there to run the conversion on whatever values came out.
    for (const Value& value : values)
        (void)value.toText();
    // Both versions are tried whatever the input was, so values read as AMF0 also pass through the
    // AMF3 writer and reader, and the other way round.
    expectLasting(values, AmfVersion::Amf0);
    expectLasting(values, AmfVersion::Amf3);
}

void readAmf0(const QByteArray& bytes)
{
    readAmf(bytes, AmfVersion::Amf0);
}

void readAmf3(const QByteArray& bytes)
{
    readAmf(bytes, AmfVersion::Amf3);
}

void readMessage(const RtmpMessage& message)
{
    using enum RtmpMessage::Type;
    // The parts of an aggregate are taken out but not read in turn. Types without a case of their
    // own are decoded as RTMP values.
    switch (message.type) {
    case ChunkSize:
    case Acknowledgement:
    case WindowSize:
    case PeerBandwidth: (void)controlMessage::readNumber(message); return;
    case UserControl: (void)controlMessage::readUserControl(message); return;
    case SharedObjectAmf0:
    case SharedObjectAmf3: (void)SharedObjectMessage::decode(message); return;
    case Aggregate: (void)aggregateMessage::takeApart(message); return;
    case Audio: (void)AudioTag::parse(message.body); return;
    case Video: (void)VideoTag::parse(message.body); return;
    default: (void)rtmpValues::decode(message); return;
    }
}

// Empties the reader of complete messages. An unfinished one stays inside it, so the caller must
// keep the same reader for the bytes that follow.
std::vector<RtmpMessage> takeMessages(ChunkReader& reader)
{
    std::vector<RtmpMessage> messages;
    while (auto message = reader.next())
        messages.push_back(std::move(*message));
    return messages;
}

/// Messages are the same, however the network cuts the bytes.
void readChunks(const QByteArray& bytes)
{
    ChunkReader whole;
    // If the reader refuses the bytes here, the Error ends the whole run and the comparison with
    // the cut bytes does not take place.
    whole.feed(bytes);
    const auto messages = takeMessages(whole);

    ChunkReader cut;
    std::vector<RtmpMessage> again;
    // 20 bytes arrive as 7, 7 and 6, since mid() stops at the end. Messages are taken after every
    // piece, so the reader has to resume in the middle of headers and bodies.
    for (qsizetype start = 0; start < bytes.size(); start += 7) {
        cut.feed(bytes.mid(start, 7));
        std::ranges::move(takeMessages(cut), std::back_inserter(again));
    }
    expect(std::ranges::equal(messages, again, {}, &RtmpMessage::body, &RtmpMessage::body), "cuts change messages");

    for (const RtmpMessage& message : messages) {
        try {
            readMessage(message);
        } catch (const Error&) {
            continue;  // the connection goes on behind a broken message
        }
    }
}

void readSharedObject(const QByteArray& bytes)
{
    // Read as AMF0 but written as AMF3, so one input exercises both forms.
    const auto message = SharedObjectMessage::decode({.type = RtmpMessage::Type::SharedObjectAmf0, .body = bytes});
    (void)message.encode(AmfVersion::Amf3);
}

void readHandshake(const QByteArray& bytes)
{
    // Cut in the middle, 9 bytes come as 4 and 5, so the handshake has to carry its state from one
    // call to the next. Empty input gives two empty pieces.
    Handshake handshake;
    (void)handshake.feed(bytes.first(bytes.size() / 2));
    (void)handshake.feed(bytes.sliced(bytes.size() / 2));
}

void readHttpAnswer(const QByteArray& bytes)
{
    HttpAnswerReader reader;
    reader.feed(bytes.first(bytes.size() / 2));
    (void)reader.take(false);
    reader.feed(bytes.sliced(bytes.size() / 2));
    (void)reader.take(true);
}

void readFlv(const QByteArray& bytes)
{
    // QBuffer works on the array behind the pointer, so it needs one that can be changed and that
    // outlives file and reader.
    QByteArray content = bytes;
    QBuffer file(&content);
    file.open(QIODevice::ReadOnly);
    service::FlvReader reader(file);
    // One decoder of each kind serves the whole file, since video frames build on earlier ones.
    // Bodies that do not parse as a tag are skipped.
    VideoDecoder video;
    AudioDecoder audio;
    while (const auto message = reader.next()) {
        if (message->type == RtmpMessage::Type::Video) {
            if (const auto tag = VideoTag::parse(message->body))
                (void)video.decode(*tag, message->timestamp);
        } else if (message->type == RtmpMessage::Type::Audio) {
            if (const auto tag = AudioTag::parse(message->body))
                (void)audio.decode(*tag);
        }
    }
    (void)video.finish();
}

void readRemotingPacket(const QByteArray& bytes)
{
    // As with AMF, the first writing sets the norm, and only what is read back from it is
    // compared.
    const QByteArray written = RemotingPacket::fromBytes(bytes).toBytes();
    expect(RemotingPacket::fromBytes(written).toBytes() == written, "packets change on their way");
}

void readHtml(const QByteArray& bytes)
{
    const StyledText styled = StyledText::fromHtml(QString::fromUtf8(bytes));
    // In a text of 5 characters a run from 3 may be 2 long, but not 3.
    for (const auto& run : styled.runs)
        expect(run.start >= 0 && run.length >= 0 && run.start + run.length <= styled.text.size(), "a run lies outside");
}

void walk(const XmlNode& node)
{
    (void)node.text();
    for (const XmlNode& child : node.children())
        walk(child);
}

void readXml(const QByteArray& bytes)
{
    walk(XmlNode::parse(QString::fromUtf8(bytes)));
}

void readJson(const QByteArray& bytes)
{
    const QString written = json::write(json::parse(QString::fromUtf8(bytes)));
    expect(json::write(json::parse(written)) == written, "values change on their way");
}

bool comesTrue(const std::function<bool()>& condition)
{
    // The limit turns a wait without end into a false, which expect then reports.
    return waitFor(condition, 30'000);  // machines that look for faults are busy
}

/// A client amid its work hears nonsense from its server, which then leaves.
void hearServer(const QByteArray& bytes, const QString& protocol)
{
    // Declared first and so destroyed last: record, stream and connection go while their server
    // still stands.
    service::RtmpServer server;
    auto& live = server.application("live");
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("live", protocol));
    expect(comesTrue([&] { return connection->isConnected(); }), "no connection");

    const auto stream = make<PlayStream>(connection);
    stream->play("movie");
    const auto record = make<SharedObject>("record", false);
    record->connect(connection);
    // Waits until the server knows the player, so that the bytes meet a client with an open stream
    // and not one still connecting.
    expect(comesTrue([&] { return !live.stream("movie").players().empty(); }), "no stream");

    // The server is new for each input and has one client, so the last is the one made above.
    auto& link = live.clients().back()->link();
    link.send(bytes);
    link.close();
    // Whatever the bytes did to the client, it must still notice that the link was closed.
    expect(comesTrue([&] { return !connection->isConnected(); }), "the connection does not end");
}

void hearOverSocket(const QByteArray& bytes)
{
    hearServer(bytes, "rtmp");
}

void hearThroughTunnel(const QByteArray& bytes)
{
    // RTMPT carries RTMP within HTTP, so the same bytes reach the client by another road than over
    // the plain socket.
    hearServer(bytes, "rtmpt");
}

/// Errors are the right answer to nonsense.
template <void (*read)(const QByteArray&)>
void tolerantly(const QByteArray& bytes)
{
    // Being a template argument, read makes every instance a plain function that fits
    // Reader::read. Only Error is caught: the std::logic_error from expect goes on to the caller
    // and counts as a find.
    try {
        read(bytes);
    } catch (const Error&) {
        return;
    }
}

// The names serve twice: as values of --reader= and as folders under inputs/, where the replay
// test wants at least one file for each. A new entry therefore needs a folder with an input.
constexpr Reader all[] = {
    {"amf0", tolerantly<readAmf0>},
    {"amf3", tolerantly<readAmf3>},
    {"chunks", tolerantly<readChunks>},
    {"connection", tolerantly<hearOverSocket>},
    {"flv", tolerantly<readFlv>},
    {"handshake", tolerantly<readHandshake>},
    {"html", tolerantly<readHtml>},
    {"httpanswer", tolerantly<readHttpAnswer>},
    {"json", tolerantly<readJson>},
    {"remoting", tolerantly<readRemotingPacket>},
    {"sharedobject", tolerantly<readSharedObject>},
    {"tunnel", tolerantly<hearThroughTunnel>},
    {"xml", tolerantly<readXml>},
};

}  // namespace

std::span<const Reader> readers()
{
    return all;
}

}  // namespace aulivo::testing
