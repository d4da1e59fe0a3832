#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/ScriptedChannel.h"

namespace aulivo::testing {

/// What encoders do, in ms.
struct Habits {
    int pictureLate = 0;  ///< it is sent so long after its sound
    int soundLate = 0;
    int piece = 20;             ///< of sound, in one message
    int burst = 0;              ///< sound is sent so seldom
    int soundCountsFrom = 0;    ///< its timestamps; those of the pictures begin at 0
    int soundJumps = 0;         ///< after 3 s: its timestamps go on so much later
    int keyFrameInterval = 25;  ///< in pictures
};

/// When something arrives that is sent at a time; never, if that is infinite.
using Network = std::function<double(double)>;

inline double goodLine(double sentMs)
{
    return sentMs;
}

/// Somebody who watches and listens, and notes each moment of the presenter that comes across.
class Listener {
public:
    /// A stretch of the presenter's sound, as it came out.
    struct Heard {
        int atMs;
        int momentMs;
        int samples;
    };

    explicit Listener(double bufferSeconds = 0.3, double patienceSeconds = 0);

    void present(int untilMs, const Habits& habits, const Network& arrival = goodLine);
    void present(int untilMs, const Habits& habits, const Network& arrivalOfSound, const Network& arrivalOfPictures);

    /// As a device does it that fetches a block of sound every few milliseconds.
    void attend(int forMs);

    /// Of what was said from one moment to another.
    [[nodiscard]] double heardShare(int fromMs, int toMs) const;
    /// The longest stretch that was never heard. Who catches up leaves out less than that now and then.
    [[nodiscard]] int longestLossMs(int toMs) const;
    [[nodiscard]] double seenShare(int fromMs, int toMs) const;
    [[nodiscard]] const std::vector<Heard>& allHeard() const { return _inOrder; }

    std::shared_ptr<ScriptedChannel> channel = make<ScriptedChannel>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(channel);
    int delayMs = 0;    ///< from the presenter's mouth to the listener's ear, now
    int lipsOffMs = 0;  ///< the picture is so much earlier than the sound, now
    int silenceMs = 0;  ///< since the last call of `forgive`
    int mostOffMs = 0;  ///< likewise

    void forgive() { silenceMs = mostOffMs = 0; }

private:
    static constexpr int blockMs = 20;

    void listen(const std::vector<float>& block);
    void look(int momentMs);

    std::multimap<double, RtmpMessage> _underway;
    std::map<int, int> _heard;  // samples of each moment
    std::vector<Heard> _inOrder;
    std::set<int> _seen;
    std::optional<int> _lastHeardMs;
    int _nowMs = 0;
};

}  // namespace aulivo::testing
