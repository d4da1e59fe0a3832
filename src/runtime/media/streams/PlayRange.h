#pragma once

#include <QString>
#include <optional>

namespace aulivo {

/// What to play of a stream.
struct PlayRange {
    enum class Kind { LiveElseRecorded, LiveOnly, Recorded };

    Kind kind = Kind::LiveElseRecorded;
    double startSeconds = 0;              ///< of a recording
    std::optional<double> lengthSeconds;  ///< none: to the end
    bool takesOver = false;  ///< live, from another bitrate: what is held of that is played until this one comes

    static PlayRange live() { return {Kind::LiveOnly, 0, {}}; }
    static PlayRange recorded(double start = 0, std::optional<double> length = {})
    {
        return {Kind::Recorded, start, length};
    }
};

/// How a playing stream changes over to another one.
struct PlayTransition {
    QString name;
    PlayRange range;
    QString transition;  ///< "reset", "append" or "switch"
    std::optional<double> offsetSeconds;
};

}  // namespace aulivo
