#include "service/program/Demonstration.h"

#include <unistd.h>

#include <QTime>

#include "service/media/TestMovie.h"

namespace aulivo::service {

Demonstration::~Demonstration()
{
    _camera.disconnect();
    _camera.kill();
    _camera.waitForFinished();
}

QString Demonstration::addresses() const
{
    QString addresses;
    for (const auto* protocol : {"rtmp", "rtmps", "rtmpt"})
        addresses += u"live stream: %1\n"_qs.arg(_server.uri("live/test", protocol));
    return addresses + u"recording:   %1\nweb:         http://127.0.0.1:%2/\n"_qs.arg(_server.uri("live/movie"))
                           .arg(_server.port());
}

void Demonstration::initialize()
{
    Object::initialize();
    _server.setKeepsHistory(false);
    _server.web().set("/", HttpResponse::text(addresses()));

    const auto movie = _folder.filePath("movie.flv");
    TestMovie{.seconds = 20}.save(movie);
    _server.application("live").setRecording("movie", movie);

    _camera.setProcessChannelMode(QProcess::ForwardedChannels);
    _camera.setChildProcessModifier([] { setpgid(0, 0); });  // Ctrl+C is for this program alone
    QObject::connect(&_camera, &QProcess::finished, &_camera, [] { qWarning("The test picture has ended."); });
    _camera.start("ffmpeg", TestMovie().publishTo(_server.uri("live/test")));

    _eachSecond->addEventListener(Timer::timer, {this, &Demonstration::sendFigures});
    _eachSecond->start();
}

void Demonstration::sendFigures()
{
    auto& stream = _server.application("live").stream("test");
    const auto players = stream.players().size();
    const auto clock = QTime::currentTime().toString("HH:mm:ss");
    stream.send({"onFigures", Value::record({{"players", players}, {"seconds", _eachSecond->currentCount()}})});
    stream.send({"onTextData", Value::record({{"text", u"It is %1, %2 watching"_qs.arg(clock).arg(players)}})});
}

}  // namespace aulivo::service
