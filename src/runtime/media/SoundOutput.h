#pragma once

#include <QMediaDevices>
#include <QThread>
#include <memory>

#include "runtime/media/SoundMixer.h"

namespace aulivo {

/// Plays the mixed sound of the whole client on the system's present default device, from a thread of its own.
/// The device is open while there is something to play. Without one the tracks stay unheard; nothing else depends on
/// it.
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
    class Sink;

    void openDevice();
    void closeWhenIdle();

    SoundMixer _mixer;
    QThread _thread;
    QObject _onThread;  // calls for the sound thread go through it
    std::unique_ptr<Source> _source;
    std::unique_ptr<Sink> _sink;  // belongs to the sound thread, like the next one
    QByteArray _deviceId;
    std::unique_ptr<QMediaDevices> _devices;
};

}  // namespace aulivo
