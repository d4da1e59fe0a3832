/*
 * Builds the settings that a client gets at login from layers of JSON, the later over the earlier.
 * Two texts hold the defaults, with placeholders that read() fills in for this server; what
 * scripts or tests change lies in _changes and comes last. Each login counts up, so clients get
 * ids of their own, and those who are let in as hosts are remembered for isHost().
 */
#include "service/seminar/Settings.h"

#include "runtime/encoding/Json.h"

namespace aulivo::service {
namespace {

// ADDRESS and PORT are this server's, LOGIN counts the logins.

constexpr auto commonSettings =
    uR"({
    "roomId": "room1", "tag": "", "storeServer": "http://ADDRESS:PORT/",
    "protocolList": [{"protocol": "rtmp", "port": PORT}, {"protocol": "rtmpt", "port": PORT},
                     {"protocol": "rtmps", "port": PORT}],
    "centerFmsAddress": "ADDRESS", "whiteboardFmsAddress": "ADDRESS"
})";

// The own layer of the live seminar, laid over the common one. Placeholders are replaced in the
// raw text before it is parsed: PORT stands without quotes where a number is wanted, and inside a
// string in links. Only the exact capitals count, so a key such as "centerFmsAddress" is left
// alone, but the three words must not turn up in any other text here.
constexpr auto liveSettings =
    uR"({
    "seminarId": "seminar1", "publicKey": "public1", "roomName": "Room 1",
    "title": "How we build a seminar client",
    "description": "Anna shows what happens between a key that is typed in and the first picture.",
    "publishId": "clientLOGIN", "seminarUserId": "userLOGIN", "isAudience": "1", "isObserver": "0",
    "presenterKey": "presenter1", "uuid": "client1", "nearStationName": "",
    "userName": "", "userNameMaxLength": 32, "userNameInputCaption": "", "passwordHash": "",
    "audienceMaxLength": 100, "hostMaxLength": 5,
    "seminarStartedAt": "2027-01-15 19:00:00", "seminarEndedAt": "2027-01-15 20:30:00",
    "seminarCurtainedAt": "2027-01-15 18:45:00", "seminarTimeZoneLabel": "+9:00",

    "centerApplicationName": "center", "whiteboardApplicationName": "whiteboard",
    "relayServers": [{"type": 1, "address": "ADDRESS", "applicationName": "relay"}],
    "quazelRelayAmfUrl": "http://ADDRESS:PORT/amf/relay",
    "quazelRelayMaxQueueBytesThreshold": 1000000, "quazelRelayAlertQueueBytesThreshold": 500000,
    "movieFmsAddress": "ADDRESS", "movieApplicationName": "movie", "movieInstanceName": "movies1",
    "fmleManagementServerAddress": "ADDRESS", "fmleManagementApplicationName": "encoders", "fmleStreamPrefix": "encoder",
    "akamaiConfig": {"chairmanHostServer": "ADDRESS/cdn", "chairmanStreamName": "presenter",
                     "lowBitrateStreamName": "presenterLow", "middleBitrateStreamName": "presenterMiddle",
                     "highBitrateStreamName": "presenterHigh", "transcoderStreamName": ["presenterConverted"], "speakerStreamName": "speaker", "sharingStreamName": "sharing", "akamaiCpCode": "1"},
    "communicationstreamName": "communication", "communicationstreamPingInterval": 30,
    "pingInterval": 10, "pingOutTime": 3,

    "filecabinetUrl": "http://ADDRESS:PORT/cabinet",
    "uploadDocumentUrl": "http://ADDRESS:PORT/documents", "chatLogUrl": "http://ADDRESS:PORT/chatlog",
    "inductionUrl": "", "individualInductionUrl": "",
    "beforeResearchXML": [], "afterResearchXML": [], "filecabinetFiles": [], "uploadDocuments": [],
    "customAreaList": [], "customAreaAcitveType": 0,

    "sharingOption": "1", "autoRecOption": "0", "fmleOption": "0", "audienceRemarksOption": "1",
    "enabledMobileRemarks": "1", "audienceRemarksAutoAssign": "0", "reservedAudioSeminarMode": "0",
    "disabledRandomPlay": "0", "publicSeminar": "0", "isLayoutProtect": "0", "defaultPlayerLayout": 0,

    "chairmanStaticBandwidth": 500, "chairmanStaticMicRate": 22, "chairmanStaticCamWidth": 640,
    "chairmanStaticCamHeight": 480, "chairmanWideCamWidth": 640, "chairmanWideCamHeight": 360,
    "speakerStaticBandwidth": 300, "speakerStaticMicRate": 22, "speakerStaticCamWidth": 320,
    "speakerStaticCamHeight": 240, "speakerWideCamWidth": 320, "speakerWideCamHeight": 180,
    "defaultCameraFps": 15, "videoQuality": 0, "defaultVideoCodec": "h264", "defaultAudioVolume": 0.5,
    "defaultBufferTime": 0.3, "additionalBufferTime": 0,
    "streamObserverDelayStreamingLimitSecondsThreshold": 13,
    "streamObserverStartTimeoutStreamingLimitSecondsThreshold": 13,

    "maxChatMessageByteLength": 400, "maxPreservedChatMessageLength": 200,
    "limitRepeatedSendChatMessageDurationSeconds": 0
})";

}  // namespace

Settings::Settings(RtmpServer& server, Script& script) : _server(server)
{
    // The value is JSON, so a text needs its quotes: the setting isAudience is "0".
    script.teach("the setting KEY is VALUE", [this](const auto& words) { set(words[0], json::parse(words[1])); });
    script.teach("only PROTOCOL gets through", this, &Settings::closeAllBut);
    server.web().setMethod("FlashGateway.serviceLogin", [this](const auto&) {
        // Counted before read() fills in LOGIN: the first client gets "client1" and "user1".
        ++_logins;
        const auto settings = read(liveSettings);
        // Looks at the finished settings, since a script may have changed isAudience or publishId.
        // Who once logged in as a host stays one in _hosts, even if the setting changes back for
        // later logins.
        if (settings["isAudience"].toText() != u"1")
            _hosts.append(settings["publishId"].toText());
        return settings;
    });
}

void Settings::closeAllBut(const QString& open)
{
    // The other protocols stay in the list but lead to a port other than the server's, so that a
    // client has to try them and fail.
    constexpr quint16 closedPort = 1;
    auto ways = Value::list();
    // After "only rtmpt gets through", rtmpt has the server's port, rtmp and rtmps have port 1. A
    // name that is not among the three closes them all.
    for (const QString& protocol : {u"rtmp"_s, u"rtmpt"_s, u"rtmps"_s})
        ways.append(Value::record({{"protocol", protocol}, {"port", protocol == open ? _server.port() : closedPort}}));
    set("protocolList", ways);
}

// Works out the settings afresh at each call, so changes made in between take effect without a new
// login count; only serviceLogin raises that.
Value Settings::read(const char16_t* own, const Value& more) const
{
    auto settings = Value::record();
    // Replaces whole values by key and doesn't merge inside them: a new "protocolList" takes the
    // place of the entire former list.
    const auto add = [&](const Value& part) {
        for (const auto& [key, value] : part.entries())
            settings.set(key, value);
    };
    for (const auto* text : {commonSettings, own}) {
        // What stands in the text must be valid JSON once the placeholders are filled in.
        add(json::parse(QString::fromUtf16(text)
                            .replace("ADDRESS", _server.address())
                            .replace("PORT", QString::number(_server.port()))
                            .replace("LOGIN", QString::number(_logins))));
    }
    add(more);
    // Last, so that a script has its way even over what the caller passes in `more`.
    add(_changes);
    return settings;
}

}  // namespace aulivo::service
