/*
 * Writes the script to a temporary folder, starts the service program with it and picks the
 * service's addresses out of what the program prints. The constructor returns once the addresses
 * are read or the waits have run out, so the public strings are then set for a benchmark.
 * awaitKeyFrame() uses two of them to join the presenter's stream as a viewer of its own.
 */
#include "PlayedService.h"

#include <QCoreApplication>
#include <QFile>
#include <QRegularExpression>

#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "support/waitFor.h"

namespace aulivo {

PlayedService::PlayedService(const QString& script)
{
    QFile file(_folder.filePath("script"));
    (void)file.open(QFile::WriteOnly);
    file.write(script.toUtf8());
    file.close();
    _program =
        std::make_unique<testing::Program>(QCoreApplication::applicationDirPath() + "/../tests/service/aulivo_service",
                                           QStringList{"--port", "0", "--script", file.fileName()});
    const auto said = [this](const QRegularExpression& address) {
        (void)testing::waitFor([&] { return address.match(QString::fromUtf8(_program->output())).hasMatch(); });
        return address.match(QString::fromUtf8(_program->output())).captured(1);
    };
    gateway = said(QRegularExpression("server (http://\\S+)"));
    invocation = said(QRegularExpression("(quazel-seminar2://liveinfo\\S+)"));
    presenter = said(QRegularExpression("(rtmp://\\S+)"));
    server = presenter.section(u'/', 0, -2) + u'/';
}

bool PlayedService::awaitKeyFrame() const
{
    const auto connection = make<RtmpConnection>();
    connection->connect(server.chopped(1));
    if (!testing::waitFor([&] { return connection->isConnected(); }))
        return false;
    const auto stream = make<PlayStream>(connection);
    bool hasPicture = false;
    stream->pictures()->addEventListener(PictureFeed::pictureChanged, [&] { hasPicture = true; });
    // With no buffer the picture isn't held back, so its event closely follows the key frame.
    stream->setBufferTime(0);
    stream->play(presenter.section(u'/', -1), PlayRange::live());
    return testing::waitFor([&] { return hasPicture; });
}

}  // namespace aulivo
