#pragma once

#include <linux/videodev2.h>

#include <QSize>
#include <QTemporaryDir>

namespace aulivo::testing {

/// Cameras that answer as the system does for real ones, in a folder of their own. What they see is red, blue if they
/// name a range, and white as a JPEG, unless a test has drawn it. One test at a time has some.
class PlayedWebcams {
public:
    static constexpr int picturesPerSecond = 1000;  ///< at most: tests don't wait for the next one

    enum class Kind {
        Camera,
        Companion,  ///< stands beside a camera
        BuiltIn     ///< just one of its parts, unless it knows its rates: then the system has joined them up
    };
    enum class Rates { OfEachSize, Present, Unknown };
    struct Webcam {
        QString name;
        std::vector<QSize> sizes;  ///< or the largest one
        bool namesRange = false;   ///< of sizes and rates, in place of each
        Kind kind = Kind::Camera;
        Rates rates = Rates::OfEachSize;  ///< that it tells
        int pixelsPerSecond = 0;          ///< the larger, the slower; 0: all are as fast as can be
        std::uint32_t form = V4L2_PIX_FMT_YUYV;
        QByteArray picture;  ///< what it sees, in that form
        int bytesPerLine = 0;
    };

    PlayedWebcams() = default;
    ~PlayedWebcams();
    PlayedWebcams(const PlayedWebcams&) = delete;
    PlayedWebcams& operator=(const PlayedWebcams&) = delete;

    [[nodiscard]] QString folder() const { return _folder.path(); }
    void putIn(const QString& file, const Webcam& webcam);
    void pullOut(const QString& file);

    /// None is taken by itself.
    void takePicture(const QString& file);
    [[nodiscard]] QSize size(const QString& file) const;  ///< that it was asked for

private:
    QTemporaryDir _folder;
};

}  // namespace aulivo::testing
