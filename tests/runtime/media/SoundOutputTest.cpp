#include <gtest/gtest.h>
#include <signal.h>

#include <QAudioDevice>
#include <QStandardPaths>
#include <QTemporaryDir>

#include "runtime/media/SoundOutput.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

constexpr double howeverLongMs = 120'000;

/// PulseAudio with a device that nobody hears.
class SoundServer {
public:
    SoundServer() { qputenv("PULSE_SERVER", "unix:" + _socket.toUtf8()); }

    [[nodiscard]] bool start()
    {
        stop();
        _program.emplace("pulseaudio",
                         QStringList{"-n", "--daemonize=no", "--load=module-null-sink",
                                     "--load=module-native-protocol-unix auth-anonymous=1 socket=" + _socket});
        return testing::waitFor([this] { return QFile::exists(_socket); }, howeverLongMs);
    }
    [[nodiscard]] static bool isInUse()
    {
        testing::Program list("pactl", {"list", "short", "sink-inputs"});
        return list.succeeds() && !list.output().isEmpty();
    }

private:
    /// Frozen until its device has been filled: Qt 6.4 hangs when the server ends in the very moment of a write.
    void stop()
    {
        if (!_program)
            return;
        constexpr double untilFullMs = 1000;
        ::kill(static_cast<pid_t>(_program->processId()), SIGSTOP);
        testing::letPass(untilFullMs);
        _program.reset();
        QFile::remove(_socket);
    }

    QTemporaryDir _folder;
    QString _socket = _folder.filePath("socket");
    std::optional<testing::Program> _program;
};

/// As a recording does it at each change of its speed.
bool outlivesSoundsThatBeginWhileItsDeviceCloses()
{
    SoundServer server;
    if (!server.start() || QMediaDevices::defaultAudioOutput().isNull())
        return false;
    SoundOutput output;
    for (int i = 0; i < 1000; ++i) {
        output.add(std::make_shared<SoundTrack>());
        QThread::usleep(500);
    }
    return true;
}

bool isHeardAgainAfterTheSoundServerBeganAnew()
{
    SoundServer server;
    SoundOutput output;
    const auto track = std::make_shared<SoundTrack>();
    const auto isHeard = [&] {
        output.add(std::make_shared<SoundTrack>());
        return SoundServer::isInUse();
    };
    if (!server.start())
        return false;
    output.add(track);
    return testing::waitFor(isHeard, howeverLongMs) && server.start() && testing::waitFor(isHeard, howeverLongMs);
}

/// Each in a new process, by the machine's clocks: this one may have looked for devices in vain.
TEST(SoundOutput, getsAlongWithPulseAudio)
{
    if (QStandardPaths::findExecutable("pulseaudio").isEmpty())
        GTEST_SKIP() << "there is no PulseAudio here; `scripts/setup sound` installs it";
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto succeeded = ::testing::ExitedWithCode(0);
    EXPECT_EXIT(std::_Exit(outlivesSoundsThatBeginWhileItsDeviceCloses() ? 0 : 1), succeeded, "");
    EXPECT_EXIT(std::_Exit(isHeardAgainAfterTheSoundServerBeganAnew() ? 0 : 1), succeeded, "");
}

}  // namespace
}  // namespace aulivo
