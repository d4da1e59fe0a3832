#include <QAudioDevice>
#include <QAudioSource>
#include <QCamera>
#include <QCameraDevice>
#include <QDebug>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>
#include <numbers>

#include "runtime/media/CaptureDevices.h"
#include "runtime/media/PictureConverter.h"
#include "runtime/media/SyntheticCapture.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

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
        _nextMs = std::max(_nextMs + 1000 / _mode.framesPerSecond, now);

        const AVPixelFormat format = pixelFormat(source.pixelFormat());
        auto frame = ffmpeg::makeFrame();
        QImage image;
        if (format == AV_PIX_FMT_NONE) {
            image = source.toImage().convertToFormat(QImage::Format_RGB32);
            frame->format = AV_PIX_FMT_BGR0;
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
        if (frame->data[0]) {
            cropTo(*frame, _mode);
            _receiver(std::make_shared<const VideoPicture>(
                _converter.toFrame(*frame, {_mode.width, _mode.height}, AV_PIX_FMT_YUV420P)));
        }
        if (source.isMapped())
            source.unmap();
    }

    CameraMode _mode;
    CaptureDevices::PictureReceiver _receiver;
    PictureConverter _converter;
    double _nextMs = 0;
    QVideoSink _sink;
    QCamera _camera;
    QMediaCaptureSession _session;
};

class SystemMicrophone final : public CaptureDevices::Capture {
public:
    SystemMicrophone(const QAudioDevice& device, CaptureDevices::SoundReceiver receiver)
        : _receiver(std::move(receiver)), _source(device, format())
    {
        _stream = _source.start();
        if (!_stream) {
            qWarning() << "[Microphone]" << device.description() << "does not open:" << _source.error();
            return;
        }
        QObject::connect(_stream, &QIODevice::readyRead, _stream,
                         [this] { UncaughtErrors::guard([this] { read(); }); });
    }

private:
    static QAudioFormat format()
    {
        QAudioFormat format;
        format.setSampleRate(CaptureDevices::sampleRate);
        format.setChannelCount(1);
        format.setSampleFormat(QAudioFormat::Float);
        return format;
    }

    void read()
    {
        _bytes += _stream->readAll();
        const auto count = static_cast<std::size_t>(_bytes.size()) / sizeof(float);
        std::vector<float> samples(count);
        std::memcpy(samples.data(), _bytes.constData(), count * sizeof(float));
        _bytes.remove(0, static_cast<qsizetype>(count * sizeof(float)));
        _receiver(samples);
    }

    CaptureDevices::SoundReceiver _receiver;
    QAudioSource _source;
    QIODevice* _stream = nullptr;  // belongs to the source
    QByteArray _bytes;
};

class SystemCaptureDevices final : public CaptureDevices {
public:
    std::vector<Camera> cameras() override
    {
        std::vector<Camera> all;
        for (const QCameraDevice& device : QMediaDevices::videoInputs())
            all.push_back({device.description(), positionName(device.position())});
        if (all.empty() && isDevicePlayed())
            all = {{u"Synthetic front camera"_s, u"front"_s}, {u"Synthetic back camera"_s, u"back"_s}};
        return all;
    }

    QStringList microphones() override
    {
        QStringList names;
        for (const QAudioDevice& device : QMediaDevices::audioInputs())
            names += device.description();
        if (names.isEmpty() && isDevicePlayed())
            names += u"Synthetic microphone"_s;
        return names;
    }

    std::unique_ptr<Capture> openCamera(int index, const CameraMode& mode, PictureReceiver receiver) override
    {
        const auto devices = QMediaDevices::videoInputs();
        if (index < devices.size())
            return std::make_unique<SystemCamera>(devices[index], mode, std::move(receiver));
        if (!isDevicePlayed())
            return nullptr;  // unplugged meanwhile
        const double hue = index == 0 ? 0 : std::numbers::pi / 2;
        return makeSyntheticCamera(mode, std::move(receiver), hue);
    }

    std::unique_ptr<Capture> openMicrophone(int index, SoundReceiver receiver) override
    {
        const auto devices = QMediaDevices::audioInputs();
        if (index < devices.size())
            return std::make_unique<SystemMicrophone>(devices[index], std::move(receiver));
        return isDevicePlayed() ? makeSyntheticMicrophone(std::move(receiver)) : nullptr;
    }

    // Desktops ask nobody before a program sees and hears them: we do, in their place.
    QString permission(Kind kind) override
    {
        const auto known = _permissions.find(kind);
        return known == _permissions.end() ? u"unknown"_s : known->second;
    }

    void askPermission(Kind kind, std::function<void(const QString&)> answer) override
    {
        if (!question())
            return answer(permission(kind));
        _question = question()(kind, [this, kind, answer = std::move(answer)](bool isAllowed) {
            _permissions[kind] = isAllowed ? u"granted"_s : u"denied"_s;
            answer(_permissions[kind]);
        });
    }

    void withdrawQuestion() override { _question.reset(); }

    void forgetPermissions() override
    {
        withdrawQuestion();
        _permissions.clear();
    }

    // They offer no echo cancelling either. A played device's synthetic microphone does: there is no echo.
    bool canCancelEcho() override { return isDevicePlayed() && QMediaDevices::audioInputs().isEmpty(); }

private:
    static bool isDevicePlayed() { return Device::current().window.has_value(); }

    static QString positionName(QCameraDevice::Position position)
    {
        switch (position) {
        case QCameraDevice::FrontFace: return u"front"_s;
        case QCameraDevice::BackFace: return u"back"_s;
        default: return u"unknown"_s;
        }
    }

    std::map<Kind, QString> _permissions;  // as answered
    std::shared_ptr<void> _question;       // that the user has been asked last
};

}  // namespace

std::shared_ptr<CaptureDevices> makeSystemCaptureDevices()
{
    return std::make_shared<SystemCaptureDevices>();
}

}  // namespace aulivo
