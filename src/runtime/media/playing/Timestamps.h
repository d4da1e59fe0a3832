#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>

namespace aulivo {

/// Which place of a stream a timestamp means, whatever its encoder and its server count from. Sound and pictures may
/// count from one start or each from its own, and who comes back counts from any number. At its place a picture is
/// decoded (DTS); some are seen later.
class Timestamps {
public:
    enum class Cause { Play, Seek };

    /// How far the stream is when something comes.
    struct Progress {
        bool isLive = true;
        double soughtMs = 0;  ///< the place asked for; a server may have to begin earlier
        double playedToMs = 0;
        std::optional<double> endMs;  ///< of all that has come; none: nothing yet
        double passedMs = 0;          ///< on a live stream, since anything came
        // What lies outside belongs to another time
        double earliestMs = -INFINITY;
        double latestMs = INFINITY;
    };

    struct Place {
        double ms = 0;
        bool isRepeated = false;  ///< it has come before
        bool replaces = false;    ///< it goes on in place of what is held from there on
        /// By so much the sound was placed too late if this is a picture, or the pictures if it is sound: behind a
        /// break that there never was.
        std::optional<double> otherTooLateMs = {};
        /// What came just before it, of the same kind, had a wrong timestamp, and lies no later than this.
        bool undoesJump = false;
    };

    // Sound and picture of the same moment never come further apart, or they don't count from the same start
    static constexpr double farthestApartMs = 1500;

    void restart(Cause cause);
    /// What comes next goes on in place of what is held for the same time. Another bitrate may count from another time.
    void replaceFromNext(bool mayCountAnew);
    /// The server may send again what has come already.
    void skipRepeated();
    void keepPlace();
    /// What has come since the place was kept is of another one.
    void goBack();

    /// Of something that has just come.
    [[nodiscard]] Place place(bool isVideo, std::uint32_t timestamp, const Progress& progress, bool isKeyFrame);

    // Of what has come since the restart
    [[nodiscard]] double endMs(bool ofPictures) const { return _counts[ofPictures].endMs.value_or(0); }
    [[nodiscard]] double endMs() const { return std::max(endMs(false), endMs(true)); }
    /// How long it was sent without a pause, until its end. A line that stalls makes none.
    [[nodiscard]] double steadyMs(bool ofPictures) const;

private:
    /// To a timestamp far from the last one: there was a break, its encoder was started anew, or it is wrong.
    struct Jump {
        std::uint32_t timestamp;
        double formerFromMs;  // the count's `fromMs` before it
        double formerEndMs;   // likewise
        bool isStart;         // so begins an encoder that is started anew
    };

    /// Of sound, or of pictures.
    struct Count {
        std::optional<double> fromMs;  // the place that has the timestamp 0; none: not known yet
        /// Likewise, if the other kind shows that there was no break before what came first.
        std::optional<double> fromWithoutBreakMs;
        std::optional<double> endMs;
        std::optional<Jump> jump;         // in a recording, until it is certain that the timestamp was right
        std::optional<double> keptEndMs;  // where it ended when its place was kept
        double steadyFromMs = 0;          // behind its last pause
        bool replaces = false;
        bool skipsRepeated = false;
    };

    [[nodiscard]] double startOfServer(std::uint32_t timestamp, double soughtMs) const;
    void settleBitrate(double firstMs, double earliestMs, const Progress& progress);
    [[nodiscard]] static double chooseStart(std::uint32_t timestamp, Count& own, const Count& other,
                                            const Progress& progress);
    [[nodiscard]] static std::optional<double> settleBreak(Count& count, double otherMs);
    [[nodiscard]] bool undoJump(bool isVideo, std::uint32_t timestamp, const Progress& progress, bool isStart);
    [[nodiscard]] static bool goesOn(const Count& count, double ms, const Progress& progress);
    [[nodiscard]] static bool isKnown(const Count& count, double ms, bool isLive);

    std::array<Count, 2> _counts;    // of sound, of pictures
    double _serverCountsFromMs = 0;  // the place that its timestamps begin at: 0, or the one that was asked for
    Cause _cause = Cause::Play;
    bool _mayCountAnew = false;  // another bitrate of a live stream is about to come
};

}  // namespace aulivo
