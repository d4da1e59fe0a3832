#include <gtest/gtest.h>

#include <QAudioDevice>
#include <QTemporaryDir>

#include "runtime/media/SoundOutput.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// PulseAudio with a device that nobody hears.
class SoundServer {
public:
    SoundServer() { qputenv("PULSE_SERVER", "unix:" + _socket.toUtf8()); }

    [[nodiscard]] bool isReady() const { return QFile::exists(_socket); }

private:
    QTemporaryDir _folder;
    QString _socket = _folder.filePath("socket");
    testing::Program _program{"pulseaudio",
                              {"-n", "--daemonize=no", "--exit-idle-time=5", "--load=module-null-sink",
                               "--load=module-native-protocol-unix auth-anonymous=1 socket=" + _socket}};
};

/// As a recording does it at each change of its speed.
bool endAndBeginSounds()
{
    const SoundServer server;
    if (!testing::waitFor([&] { return server.isReady(); }) || QMediaDevices::defaultAudioOutput().isNull())
        return false;
    SoundOutput output;
    for (int i = 0; i < 1000; ++i) {
        output.add(std::make_shared<SoundTrack>());
        QThread::usleep(500);
    }
    return true;
}

TEST(SoundOutput, outlivesSoundsThatBeginWhileItsDeviceCloses)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // a new process: this one may have looked for devices in vain
    EXPECT_EXIT(std::_Exit(endAndBeginSounds() ? 0 : 1), ::testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace aulivo
