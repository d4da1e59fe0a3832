/*
 * Prepares what a client's network check measures with: settings, a picture, a shared object of
 * known size and a stream for each bandwidth. The constructor sets up everything but the
 * recordings, which are started when a client asks for the settings or a test calls makeStreams().
 * The settings, the offered streams and hasStreams() share the list of bandwidths and
 * streamName(), so that they speak of the same streams.
 */
#include "service/checker/NetworkCheck.h"

#include <QImage>

namespace aulivo::service {
namespace {

// Told to clients as the size of the object. It has to be a multiple of the 500 rows in
// offerObject(), or the integer division there would make the content smaller than announced.
constexpr int objectSize = 512'000;
constexpr int bandwidths[] = {128, 256, 512, 1024};

QString streamName(int kbitPerSecond)
{
    return u"check"_s + QString::number(kbitPerSecond);
}

HttpResponse picture()
{
    QImage image(32, 32, QImage::Format_RGB32);
    image.fill(0x0199B1);
    return HttpResponse::picture(image);
}

Value settingsFor(const RtmpServer& server)
{
    const QString& host = server.address();
    // Begins without a scheme, so that "http" and "https" can be put before it. Both addresses
    // name the same port.
    const QString picture = u"://%1:%2/check/picture.png"_s.arg(host).arg(server.port());
    Value streams = Value::list();
    for (const int kbitPerSecond : bandwidths)
        streams.append(Value::record({{"bitrate", kbitPerSecond}, {"file", streamName(kbitPerSecond)}}));
    return Value::record({{"vpcFmsAddressList", Value::list({host})},
                          {"defaultAppNames", Value::list({"p_Check"})},
                          {"defaultInstanceName", "check"},
                          {"cloudfrontFmsAddress", host},
                          {"cloudfrontAppName", "checker"},
                          {"cloudfrontInstanceName", "cdn"},
                          {"akamaiFmsAddress", host + u"/checker"_s},
                          {"jstreamFmsAddress", host},
                          {"imageHttpUrl", u"http"_s + picture},
                          {"imageHttpsUrl", u"https"_s + picture},
                          {"downSpeedAppName", "checker"},
                          {"downSpeedFileName", "download"},
                          {"downSpeedFileByteSize", objectSize},
                          {"flvPath", streams},
                          {"delayStreamingLimitSec", 4},
                          {"startTimeoutStreamingLimitSec", 10}});
}

}  // namespace

// Address and port are read from the server once, here; later changes go through set().
NetworkCheck::NetworkCheck(RtmpServer& server)
    : _application(server.application("checker")), _settings(settingsFor(server))
{
    offerObject();
    offerStreams();
    server.web().set("/check/picture.png", picture());
    server.web().setMethod("FlashGateway.getCheckerInfo", [this](const auto&) {
        // Starts the streams with the request for the settings, so that a test which never checks
        // the network doesn't have to make them.
        makeStreams();
        return _settings;
    });
}

void NetworkCheck::makeStreams()
{
    for (RecordedMovie& stream : _streams)
        stream.make();
}

// True once the application has a recording for every bandwidth, which is later than the call of
// makeStreams().
bool NetworkCheck::hasStreams() const
{
    return std::ranges::all_of(bandwidths,
                               [this](int rate) { return _application.recording(streamName(rate)) != nullptr; });
}

void NetworkCheck::offerObject()
{
    constexpr int rows = 500;
    std::vector<Value::Entry> content;
    // 512,000 / 500 = 1,024 characters in each row. The names of the rows come on top of the
    // announced size.
    for (int row = 0; row < rows; ++row)
        content.emplace_back(u"row%1"_s.arg(row), QString(objectSize / rows, u'x'));
    _application.sharedObject("download").set(content);
}

void NetworkCheck::offerStreams()
{
    _application.repeatsRecordings = true;
    constexpr int soundKbit = 64;
    // The bandwidth is meant for picture and sound together, so the sound's 64 kbit/s are taken
    // off: 128 leaves 64 for the picture, 1024 leaves 960.
    for (const int kbitPerSecond : bandwidths)
        _streams.emplace_back(_application, streamName(kbitPerSecond),
                              TestMovie{.width = 160,
                                        .height = 120,
                                        .framesPerSecond = 10,
                                        .seconds = 60,
                                        .options = {"-preset", "ultrafast"},
                                        .kbitPerSecond = kbitPerSecond - soundKbit});
}

}  // namespace aulivo::service
