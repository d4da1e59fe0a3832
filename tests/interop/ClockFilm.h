#pragma once

#include <QTemporaryDir>
#include <numbers>

namespace aulivo::testing {

/// A minute of sound and pictures that tell their own time, in files of one folder. Key frames are 20 s apart.
class ClockFilm {
public:
    static inline const QString INDEXED = QStringLiteral("indexed.flv");
    static inline const QString PLAIN = QStringLiteral("plain.flv");  ///< without an index, as ffmpeg usually writes it

    static inline const QString SPOKEN = QStringLiteral("spoken.flv");  ///< only sound, and silence in the middle

    static constexpr double BYTES_PER_SECOND = 95'000;
    static constexpr float LOUDNESS =
        std::numbers::sqrt2_v<float>;  ///< its sound is mono, and so much less loud in stereo
    static constexpr double SECONDS = 60;
    static constexpr double KEY_FRAME_SECONDS = 20;

    /// Until somebody speaks in it again, from a place on that may be a whole `clockMedia::longestMs` off.
    [[nodiscard]] static double silenceAt(const QString& film, double ms);

    ClockFilm();

    [[nodiscard]] QString folder() const { return _folder.path(); }

private:
    QTemporaryDir _folder;
};

}  // namespace aulivo::testing
