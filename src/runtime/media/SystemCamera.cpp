/*
 * Takes frames from a Qt camera, thins them out to the wanted rate, crops and scales them, and
 * hands them on as YUV420P. The constructor connects, chooses a format and starts the camera; from
 * then on frames go through receive to the receiver. Formats with an FFmpeg counterpart are read
 * in place, others go through a QImage.
 */
#include "runtime/media/SystemCamera.h"

#include <QCamera>
#include <QCameraDevice>
#include <QDebug>
#include <QMediaCaptureSession>
#include <QVideoFrame>
#include <QVideoSink>

#include "runtime/media/PictureConverter.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

// AV_PIX_FMT_NONE isn't a failure here: receive then converts by way of QImage.
AVPixelFormat pixelFormat(QVideoFrameFormat::PixelFormat format)
{
    switch (format) {
    case QVideoFrameFormat::Format_YUV420P: return AV_PIX_FMT_YUV420P;
    case QVideoFrameFormat::Format_YUV422P: return AV_PIX_FMT_YUV422P;
    case QVideoFrameFormat::Format_NV12: return AV_PIX_FMT_NV12;
    case QVideoFrameFormat::Format_NV21: return AV_PIX_FMT_NV21;
    case QVideoFrameFormat::Format_YUYV: return AV_PIX_FMT_YUYV422;
    case QVideoFrameFormat::Format_UYVY: return AV_PIX_FMT_UYVY422;
    default: return AV_PIX_FMT_NONE;
    }
}

/// Leaves the middle part that has the shape of the wanted size, so that nothing gets stretched.
void cropTo(AVFrame& frame, const CameraMode& mode)
{
    // From 1280x720 to 640x480: the width becomes min(1280, 720 * 640 / 480) = 960, the height
    // stays 720, and 160 columns are to go on either side. Only pointers and sizes in the frame
    // change; no pixel is copied.
    const int width = std::min(frame.width, frame.height * mode.width / mode.height);
    const int height = std::min(frame.height, frame.width * mode.height / mode.width);
    frame.crop_left = frame.crop_right = static_cast<std::size_t>(frame.width - width) / 2;
    frame.crop_top = frame.crop_bottom = static_cast<std::size_t>(frame.height - height) / 2;
    av_frame_apply_cropping(&frame, 0);
}

class SystemCamera final : public CaptureDevices::Capture {
public:
    SystemCamera(const QCameraDevice& device, const CameraMode& mode, CaptureDevices::PictureReceiver receiver)
        : _mode(mode), _receiver(std::move(receiver)), _camera(device)
    {
        QObject::connect(&_sink, &QVideoSink::videoFrameChanged, &_sink,
                         [this](const QVideoFrame& frame) { UncaughtErrors::guard([&] { receive(frame); }); });
        QObject::connect(&_camera, &QCamera::errorOccurred, &_camera,
                         [](QCamera::Error, const QString& text) { qWarning().noquote() << "[Camera]" << text; });
        chooseFormat(device);
        _session.setCamera(&_camera);
        _session.setVideoSink(&_sink);
        _camera.start();
    }

private:
    /// The smallest format that needs no enlarging and is fast enough, else the largest.
    void chooseFormat(const QCameraDevice& device)
    {
        const auto area = [](const QCameraFormat& format) {
            return format.resolution().width() * format.resolution().height();
        };
        const auto suffices = [&](const QCameraFormat& format) {
            return format.resolution().width() >= _mode.width && format.resolution().height() >= _mode.height &&
                   format.maxFrameRate() >= static_cast<float>(_mode.framesPerSecond);
        };
        QCameraFormat best;
        for (const QCameraFormat& format : device.videoFormats()) {
            // A format that suffices beats one that doesn't. Of two that suffice the smaller wins,
            // of two that don't the larger: for 640x480 wanted, 640x480 beats 1280x720 if both are
            // fast enough, and 320x240 beats 160x120.
            const bool isBetter =
                suffices(format) != suffices(best) ? suffices(format) : suffices(format) == (area(format) < area(best));
            if (best.isNull() || isBetter)
                best = format;
        }
        if (!best.isNull())
            _camera.setCameraFormat(best);
    }

    void receive(QVideoFrame source)
    {
        const double now = Schedule::instance().now();
        constexpr double unrestMs = 5;
        if (now < _nextMs - unrestMs)
            return;
        // Counts on from the planned time, so that the rate holds: for 20 frames a second out of
        // 30, about every third is left out. After a pause now is the later one, and nothing is
        // made up for in a burst.
        _nextMs = std::max(_nextMs + 1000 / _mode.framesPerSecond, now);

        const AVPixelFormat format = pixelFormat(source.pixelFormat());
        auto frame = ffmpeg::makeFrame();
        QImage image;
        if (format == AV_PIX_FMT_NONE) {
            image = source.toImage().convertToFormat(QImage::Format_RGB32);
            frame->format = AV_PIX_FMT_BGR0;
            // The frame only borrows these pixels, so image has to outlive the conversion below.
            frame->data[0] = const_cast<std::uint8_t*>(image.constBits());  // only read
            frame->linesize[0] = static_cast<int>(image.bytesPerLine());
        } else if (source.map(QVideoFrame::ReadOnly)) {
            frame->format = format;
            for (int plane = 0; plane < source.planeCount(); ++plane) {
                frame->data[plane] = source.bits(plane);
                frame->linesize[plane] = source.bytesPerLine(plane);
            }
        }
        frame->width = source.width();
        frame->height = source.height();
        // Null where the mapping or the image failed: the frame is dropped, though its turn is
        // used up.
        if (frame->data[0]) {
            cropTo(*frame, _mode);
            _receiver(std::make_shared<const VideoPicture>(
                _converter.toFrame(*frame, {_mode.width, _mode.height}, AV_PIX_FMT_YUV420P)));
        }
        // Not earlier, since the conversion above reads the mapped planes.
        if (source.isMapped())
            source.unmap();
    }

    CameraMode _mode;
    CaptureDevices::PictureReceiver _receiver;
    PictureConverter _converter;
    double _nextMs = 0;
    QVideoSink _sink;
    QCamera _camera;
    // Declared last, so that it ends before the camera and the sink it connects.
    QMediaCaptureSession _session;
};

}  // namespace

// A camera that reports an error still leaves the caller with an object: the error is only logged.
std::unique_ptr<CaptureDevices::Capture> openSystemCamera(const QCameraDevice& device, const CameraMode& mode,
                                                          CaptureDevices::PictureReceiver receiver)
{
    return std::make_unique<SystemCamera>(device, mode, std::move(receiver));
}

}  // namespace aulivo
