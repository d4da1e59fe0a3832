#pragma once

#include <QMediaDevices>
#include <QThread>
#include <memory>

#include "runtime/media/SoundMixer.h"

class QAudioSink;

namespace aulivo {

/// Plays the mixed sound of the whole client on the system's present default device, from a thread of its own.
/// Without a device the tracks stay unheard; nothing else depends on it.
class SoundOutput {
public:
    static SoundOutput& instance();

    SoundOutput();
    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    void add(const std::shared_ptr<SoundTrack>& track);

private:
    class Source;

    void openDevice();

    SoundMixer _mixer;
    QThread _thread;
    QObject _onThread;  // calls for the sound thread go through it
    std::unique_ptr<Source> _source;
    std::unique_ptr<QAudioSink> _sink;  // belongs to the sound thread
    std::unique_ptr<QMediaDevices> _devices;
};

}  // namespace aulivo
