#pragma once

#include <QStringList>

namespace aulivo::service {

/// A moving test picture with a clock (of a saved one, its own time), and a tone with a beep each second, made by the
/// ffmpeg program.
struct TestMovie {
    int width = 640;
    int height = 480;
    int framesPerSecond = 30;
    double seconds = 0;              ///< 0: without end
    QString videoCodec = "libx264";  ///< as ffmpeg names it; empty: no picture
    QString audioCodec = "aac";      ///< likewise
    int sampleRate = 44'100;
    QStringList options;    ///< more of ffmpeg's for the coding, such as "-bf 2"
    int kbitPerSecond = 0;  ///< of a libx264 picture, however little it needs; 0: about 800
    QString title;          ///< shown before the clock

    /// What ffmpeg must be told to send it to an address at the speed at which it plays.
    [[nodiscard]] QStringList publishTo(const QString& uri) const;
    [[nodiscard]] QStringList saveTo(const QString& flvFile) const;  ///< likewise, as fast as it goes
    /// Writes it into an FLV file at once. Throws Error when that fails.
    void save(const QString& flvFile) const;

private:
    [[nodiscard]] QStringList arguments(bool atRealTime, const QString& target) const;
};

}  // namespace aulivo::service
