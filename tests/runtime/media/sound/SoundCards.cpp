/*
 * Runs a private PulseAudio server as a child process and builds virtual devices in it through
 * `pactl`. The constructor points PULSE_SERVER at a socket in a temporary folder, so that this
 * process and the programs it starts find that server. `startServer` must come before whatever
 * plugs, chooses or lists devices, and `load` notes the modules behind each name for `unplug`.
 */
#include "SoundCards.h"

#include <gtest/gtest.h>
#include <signal.h>

#include <QStandardPaths>

#include "support/waitFor.h"

namespace aulivo::testing {

SoundCards::SoundCards()
{
    qputenv("PULSE_SERVER", "unix:" + _socket.toUtf8());
}

SoundCards::~SoundCards()
{
    qunsetenv("PULSE_SERVER");
}

bool SoundCards::canBeHad()
{
    return !QStandardPaths::findExecutable("pulseaudio").isEmpty();
}

void SoundCards::startServer()
{
    // With `-n` no default script is loaded, so the real sound cards stay out of it. Without a PID
    // file it can run beside the user's own server, and it does not exit when idle.
    _server.emplace("pulseaudio", QStringList{"-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1",
                                              "--load=module-native-protocol-unix auth-anonymous=1 socket=" + _socket});
    // Waiting also ends when the server dies, so that a failed start is reported at once.
    ASSERT_TRUE(waitFor([this] { return QFile::exists(_socket) || !_server->isRunning(); }) && _server->isRunning())
        << _server->output().constData();
}

void SoundCards::endServer()
{
    _server.reset();
    // The numbers of the modules mean nothing to the next server. A socket left behind would make
    // `startServer` believe that one is ready too early.
    _modules.clear();
    QFile::remove(_socket);
}

// A stopped process keeps its socket, so programs can still connect but get no answer, unlike
// after `endServer`, where connecting fails.
void SoundCards::freezeServer()
{
    ::kill(static_cast<pid_t>(_server->processId()), SIGSTOP);
}

void SoundCards::thawServer()
{
    ::kill(static_cast<pid_t>(_server->processId()), SIGCONT);
}

void SoundCards::plugSpeaker(const QString& name)
{
    load(name, {"module-null-sink", "sink_name=" + name});
}

void SoundCards::plugMicrophone(const QString& name, int hertz)
{
    const QString air = name + ".air";  // PulseAudio's own source of tones sends them in lumps of two seconds
    // The sink must be there before the tone that plays on it and the source that listens to its
    // monitor. All three are kept under one name, so `unplug` takes them away together.
    load(name, {"module-null-sink", "sink_name=" + air});
    load(name, {"module-sine", "sink=" + air, "frequency=" + QString::number(hertz)});
    load(name, {"module-remap-source", "master=" + air + ".monitor", "source_name=" + name,
                "source_properties=device.description=" + name});
}

void SoundCards::plugMicrophoneBefore(const QString& speaker)
{
    load(speaker + "Mic", {"module-remap-source", "source_name=" + speaker + "Mic", "master=" + speaker + ".monitor"});
}

void SoundCards::unplug(const QString& name)
{
    // The name must have been plugged before: an empty node has no mapped value. What was loaded
    // last goes first, as it depends on the earlier modules.
    const QStringList modules = _modules.extract(name).mapped();
    for (auto module = modules.rbegin(); module != modules.rend(); ++module)
        order({"unload-module", *module});
}

void SoundCards::chooseSpeaker(const QString& name)
{
    order({"set-default-sink", name});
}

void SoundCards::chooseMicrophone(const QString& name)
{
    order({"set-default-source", name});
}

void SoundCards::playTone(const QString& speaker, int hertz)
{
    load("tone", {"module-sine", "sink=" + speaker, "frequency=" + QString::number(hertz)});
}

QStringList SoundCards::speakersInUse()
{
    // The list of sounds gives only the number of each sink, so the names are looked up here
    // first. Sounds without a client, shown as "-", come from modules such as that of `playTone`
    // and are left out.
    std::map<QString, QString> names;
    for (const QString& sink : order({"list", "short", "sinks"}).split('\n', Qt::SkipEmptyParts))
        names[sink.section('\t', 0, 0)] = sink.section('\t', 1, 1);
    QStringList inUse;
    for (const QString& sound : order({"list", "short", "sink-inputs"}).split('\n', Qt::SkipEmptyParts))
        if (const bool isTone = sound.section('\t', 2, 2) == '-'; !isTone)
            inUse += names[sound.section('\t', 1, 1)];
    return inUse;
}

void SoundCards::load(const QString& name, const QStringList& module)
{
    // On success `pactl` prints the number of the new module, which `unplug` needs.
    _modules[name] += order(QStringList("load-module") + module).trimmed();
}

QString SoundCards::order(const QStringList& words)
{
    Program pactl("pactl", words);
    const bool succeeds = pactl.succeeds();
    EXPECT_TRUE(succeeds) << words.join(' ').toStdString() << ": " << pactl.output().constData();
    return pactl.output();
}

}  // namespace aulivo::testing
