#pragma once

#include <QTemporaryDir>
#include <map>

#include "support/MachineTime.h"
#include "support/Program.h"

namespace aulivo::testing {

/// A PulseAudio of the test's own, with loudspeakers that nobody hears, and microphones before which a tone sounds.
class SoundCards {
public:
    SoundCards();
    ~SoundCards();
    SoundCards(const SoundCards&) = delete;
    SoundCards& operator=(const SoundCards&) = delete;

    [[nodiscard]] static bool canBeHad();

    void startServer();
    void endServer();
    void freezeServer();
    void thawServer();

    void plugSpeaker(const QString& name);
    void plugMicrophone(const QString& name, int hertz);
    void plugMicrophoneBefore(const QString& speaker);
    void unplug(const QString& name);
    void chooseSpeaker(const QString& name);
    void chooseMicrophone(const QString& name);
    void playTone(const QString& speaker, int hertz);  ///< as other programs do

    [[nodiscard]] QStringList speakersInUse();  ///< one for each sound that a program plays

private:
    void load(const QString& name, const QStringList& module);
    QString order(const QStringList& words);

    MachineTime _time;
    QTemporaryDir _folder;
    QString _socket = _folder.filePath("socket");
    std::optional<Program> _server;
    std::map<QString, QStringList> _modules;
};

}  // namespace aulivo::testing
