#pragma once

#include <memory>

#include "runtime/media/sound/SoundTrack.h"

namespace aulivo {

class SoundServer;

/// Plays the mixed sound of the whole client where the desktop says. The device is open while there is something to
/// play. Without one the tracks stay unheard; nothing else depends on it.
class SoundOutput {
public:
    static SoundOutput& instance();

    SoundOutput();
    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    void add(const std::shared_ptr<SoundTrack>& track);

private:
    class Stream;

    std::shared_ptr<SoundServer> _server;
    std::shared_ptr<Stream> _stream;
};

}  // namespace aulivo
