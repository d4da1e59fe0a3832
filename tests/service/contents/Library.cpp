/*
 * Keeps recordings and documents by key and serves them to clients. add() and addDocument() put
 * the data into shared objects of the RTMP server and the settings into a map; the gateway methods
 * then answer from that map, choosing the content by the key of the request's session. Streams are
 * made separately, by makeStreams(), and counted until they are finished, so a test can wait for
 * areStreamsReady() before a client plays anything.
 */
#include "service/contents/Library.h"

namespace aulivo::service {
namespace {

// The settings of a recording unless the content has its own; settingsFor() lays those over these.
constexpr auto usualRecording =
    uR"({
    "title": "How we built a seminar client", "publicKey": "recording", "ondemandId": "recording",
    "userHash": "data", "isPublic": 1, "isHistory": 1,
    "centerApplicationName": "recordings", "centerInstanceName": "room1", "whiteboardApplicationName": "documents",
    "stretchCoefficient": 1, "startPosition": "", "fixedResolution": "",
    "videoSmallLayoutLimitResolution": 0, "useResumePlayOption": "1", "useUserNameInput": "0", "recGatewayMode": "0",
    "maxPreservedChatMessageLength": 200, "sceneReplayDuration": 0, "passwordHash": "", "isLayoutProtect": "0",
    "defaultPlayerLayout": 0, "inductionUrl": "", "beforeResearchXML": [], "afterResearchXML": [], "customAreaList": []
})";

constexpr auto usualDocument =
    uR"({
    "title": "The plan of the seminar client", "publicKey": "document", "ondemandId": "document",
    "userHash": "data", "isPublic": 1, "isHistory": 1, "passwordHash": "",
    "whiteboardApplicationName": "documents"
})";

}  // namespace

Library::Library(RtmpServer& server, Gateway& gateway, Settings& settings)
    : _server(server), _gateway(gateway), _settings(settings)
{
    server.web().setMethod("FlashGateway.getLogInfo", [this](const auto& arguments) {
        // Only the value 2 asks for a document; any other number is taken as a recording.
        return settingsFor(arguments.at(0).toInt32() == Document ? Document : Recording);
    });
    server.web().setMethod("FlashGateway.isAuth", [this](const auto& arguments) {
        // A key that isn't in the library is refused, whatever the password.
        const auto content = _contents.find(arguments.at(0).toText());
        return content != _contents.end() && arguments.at(1)["password"].looselyEquals(content->second["password"]);
    });
    serveRecordings();
}

// A session without a key gets the content "document" or "recording". If the key isn't in the
// library, the usual settings go out alone.
Value Library::settingsFor(Type type) const
{
    const QString key = _gateway.contentOfRequest();
    const auto content = _contents.find(!key.isEmpty() ? key : type == Document ? u"document"_s : u"recording"_s);
    // The copy must be deep: the password is replaced below so that clients learn only that there
    // is one, while the stored settings keep the real one for isAuth.
    auto own = content == _contents.end() ? Value::record() : content->second.deepCopy();
    if (own.has("password"))
        own.set("password", "there is one");
    return _settings.read(type == Document ? usualDocument : usualRecording, own);
}

void Library::serveRecordings()
{
    auto& recordings = _server.application("recordings");
    // Captures the application itself, not the local name for it, so the handler may outlive this
    // method. It answers with one record for each wanted file, in the order of the request, and
    // null as the data of an empty one.
    recordings.setMethod("getFsoDatas", [&recordings](RtmpPeer&, const auto& arguments) {
        auto files = Value::list();
        for (const Value& wanted : arguments.at(0).items()) {
            const Value data = recordings.sharedObject(wanted["path"].toText()).data();
            files.append(Value::record({{"type", wanted["type"]},
                                        {"path", wanted["path"]},
                                        {"data", data.size() > 0 ? data : Value(nullptr)}}));
        }
        return files;
    });
    for (const char* method : {"ping", "callServerMethod"})
        recordings.setMethod(method, [](RtmpPeer&, const auto&) { return nullptr; });
}

void Library::add(const QString& key, const RecordedSeminar& seminar, const Value& more)
{
    auto& recordings = _server.application("recordings");
    for (const auto& [path, data] : seminar.files(key)) {
        auto& file = recordings.sharedObject(path);
        // Without this, adding a key a second time would leave entries of the former recording in
        // the file.
        file.clear();
        file.set({data.entries().begin(), data.entries().end()});
    }
    auto settings = seminar.settings(key);
    settings.set("publicKey", key);
    settings.set("ondemandId", key);
    // Comes last, so `more` can replace anything, even the keys set above.
    for (const auto& [name, value] : more.entries())
        settings.set(name, value);
    _contents[key] = settings;
}

// Here the keys and "fsoPath" are set after `more` and win over it, the other way round than in
// add(). The copy keeps the caller's record unchanged.
void Library::addDocument(const QString& key, const Value& pages, const Value& books, const Value& more)
{
    _server.application("documents").sharedObject(key).set({{"documents", pages}, {"bookData", books}});
    auto settings = more.deepCopy();
    settings.set("publicKey", key);
    settings.set("ondemandId", key);
    settings.set("fsoPath", Value::record({{"document", Value::list({Value::record({{"file", u"files/"_s + key}})})}}));
    _contents[key] = settings;
}

// Makes a file for each stream at each speed, shortened to match: 60 seconds at speed 2 become 30.
// Streams of the presenter also come in the seminar's resolutions, with the height added to the
// name, such as "_360".
void Library::makeStreams(const RecordedSeminar& seminar)
{
    for (const double speed : seminar.speeds) {
        for (const auto* streams : {&seminar.presenter, &seminar.audience, &seminar.sharing, &seminar.movie}) {
            for (const auto& stream : *streams) {
                const QString file = RecordedSeminar::fileAt(stream.file, speed);
                makeStream(file, stream.seconds / speed, 240);
                // Compares the addresses of the lists to find out which one the stream is from.
                if (streams != &seminar.presenter)
                    continue;
                for (const int height : seminar.resolutions)
                    makeStream(u"%1_%2"_s.arg(file).arg(height), stream.seconds / speed, height);
            }
        }
    }
}

void Library::makeStream(const QString& name, double seconds, int height)
{
    // Streams that are finished or underway are neither made nor counted again, so seminars may
    // share files.
    if (_streams.contains(name))
        return;
    // Pictures are 4:3; multiplying first keeps the integer division exact for the usual heights:
    // 240 * 4 / 3 = 320.
    const TestMovie movie = {.width = height * 4 / 3,
                             .height = height,
                             .framesPerSecond = 10,
                             .seconds = seconds,
                             .options = {"-preset", "ultrafast", "-b:v", "300k"},
                             .title = name};
    // Counted before make(), so that the number is right even if the callback should come at once.
    // The map holds the movie by its plain name, while the application gets it with "qbox/" in
    // front.
    ++_streamsToCome;
    _streams.try_emplace(name, _server.application("recordings"), u"qbox/"_s + name, movie).first->second.make([this] {
        --_streamsToCome;
    });
}

// Also true when no streams have been asked for yet.
bool Library::areStreamsReady() const
{
    return _streamsToCome == 0;
}

}  // namespace aulivo::service
