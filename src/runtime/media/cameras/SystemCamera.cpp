#include "runtime/media/cameras/SystemCamera.h"

#include <QDebug>

#include "runtime/media/WorkThread.h"
#include "runtime/media/cameras/CameraStream.h"
#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

/// The part that has the shape of the wanted size, so that nothing gets stretched. A copy: whoever converts it also
/// reads a little behind it, where the camera's memory may end.
ffmpeg::Frame copyMiddle(AVFrame& picture, const CameraMode& mode)
{
    const QSize pairs(picture.width / 2, picture.height / 2);  // of pixels: they share their colours
    const QSize kept = QSize(mode.width, mode.height).scaled(pairs, Qt::KeepAspectRatio).expandedTo({1, 1});
    picture.crop_left = static_cast<std::size_t>((pairs.width() - kept.width()) / 2 * 2);
    picture.crop_top = static_cast<std::size_t>((pairs.height() - kept.height()) / 2 * 2);
    av_frame_apply_cropping(&picture, AV_FRAME_CROP_UNALIGNED);
    picture.width = 2 * kept.width();
    picture.height = 2 * kept.height();
    auto middle = PictureConverter::makeFrame(2 * kept, static_cast<AVPixelFormat>(picture.format));
    av_frame_copy(middle.get(), &picture);
    av_frame_copy_props(middle.get(), &picture);
    return middle;
}

class SystemCamera final : public CaptureDevices::Capture {
public:
    SystemCamera(const QString& path, const CameraMode& mode, CaptureDevices::PictureReceiver receiver)
        : _mode(mode), _receiver(std::move(receiver))
    {
        run([this, path] {
            _stream.emplace(path, _mode);
            takeNext();
        });
    }

private:
    using Clock = std::chrono::steady_clock;

    /// An error is the end: the camera is in use elsewhere, or has been pulled out.
    void run(WorkThread::Job job)
    {
        _thread.run([job = std::move(job)] {
            try {
                job();
            } catch (const Error& error) {
                qWarning().noquote() << "[Camera]" << error.message();
            }
        });
    }

    void goOn()
    {
        run([this] { takeNext(); });
    }

    void takeNext()
    {
        constexpr std::chrono::milliseconds patience(20);  // whoever closes the camera waits as long
        const auto picture = _stream->next(patience) && takeTurn() ? _stream->picture() : nullptr;
        if (!picture)
            return goOn();
        auto converted = PictureConverter::makeFrame({_mode.width, _mode.height}, AV_PIX_FMT_YUV420P);
        _converter.convert(*copyMiddle(*picture, _mode), *converted);  // to the range of colours that all streams have
        // No more are taken than the event thread has time for.
        _thread.reply([this, receive = _receiver, shown = std::make_shared<const VideoPicture>(std::move(converted))] {
            goOn();
            receive(shown);  // perhaps the last thing before the camera is closed
        });
    }

    /// False: the next picture isn't due yet.
    [[nodiscard]] bool takeTurn()
    {
        constexpr std::chrono::milliseconds unrest(5);
        const auto now = Clock::now();
        if (now < _next - unrest)
            return false;
        const auto period =
            std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1 / _mode.framesPerSecond));
        _next = std::max(_next, now - period) + period;  // one that is late doesn't hold up the others
        return true;
    }

    CameraMode _mode;
    CaptureDevices::PictureReceiver _receiver;
    // On the thread
    std::optional<CameraStream> _stream;
    PictureConverter _converter;
    Clock::time_point _next;
    WorkThread _thread;  // last: it uses all the others
};

}  // namespace

std::unique_ptr<CaptureDevices::Capture> openSystemCamera(const QString& path, const CameraMode& mode,
                                                          CaptureDevices::PictureReceiver receiver)
{
    return std::make_unique<SystemCamera>(path, mode, std::move(receiver));
}

}  // namespace aulivo
