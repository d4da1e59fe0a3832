#pragma once

#include <set>
#include <span>

#include "runtime/media/sound/SoundThread.h"

struct pa_context;
struct pa_source_info;

namespace aulivo {

class EchoCanceller;
class SoundStream;

/// The desktop's sound server, PulseAudio or PipeWire. While it is away it is looked for, and the streams are opened
/// anew once it is back. All that could wait for it does so on the sound thread.
class SoundServer {
public:
    struct Microphone {
        std::uint32_t index;
        std::string id;
        QString name;
        bool isChosen;  ///< by the user, for the whole desktop
    };

    static std::shared_ptr<SoundServer> instance();  ///< to be held by whoever has a stream there

    SoundServer();
    ~SoundServer();
    SoundServer(const SoundServer&) = delete;
    SoundServer& operator=(const SoundServer&) = delete;

    /// Always at hand, the desktop's choice first. None as long as it isn't known whether there are any.
    [[nodiscard]] std::optional<std::vector<Microphone>> microphones() const;
    [[nodiscard]] bool isMicrophone(std::uint32_t index) const;  ///< and not what a loudspeaker plays

    [[nodiscard]] SoundThread& thread() { return _thread; }

    // For streams, on the sound thread
    [[nodiscard]] pa_context* connection() const;  ///< none while the server is away
    void keepOpen(SoundStream& stream);            ///< also after it failed, until it is forgotten
    void forget(SoundStream& stream);
    void retryLater();
    void tell(std::weak_ptr<EchoCanceller> canceller);  ///< from now on, what is played
    void tellPlayed(std::span<const float> samples);

private:
    struct Disconnect {
        void operator()(pa_context* context) const;
    };

    void connect();
    void followState();
    void lose();
    void askForMicrophones();
    void add(const pa_source_info& source);
    void publish(std::vector<Microphone> microphones);
    void openStreams();

    mutable std::mutex _mutex;
    std::optional<std::vector<Microphone>> _microphones;

    // They belong to the sound thread
    std::unique_ptr<pa_context, Disconnect> _context;
    std::set<SoundStream*> _streams;
    std::vector<std::weak_ptr<EchoCanceller>> _cancellers;
    std::string _chosenMicrophone;
    std::vector<Microphone> _found;  // while the server tells of them
    bool _isMissed = false;
    bool _isEnding = false;

    SoundThread _thread;  // last: it uses all the others
};

}  // namespace aulivo
