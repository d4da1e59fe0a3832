/*
 * Gives programs the machine's cameras and microphones, and keeps the user's answers about their
 * use. Cameras go through CameraPlaces, microphones through Qt. When the machine has none and a
 * device is being played, synthetic ones stand in; listing and opening follow the same rule, so
 * that an index means the same in both. An answer is stored by kind and lasts until it is replaced
 * or forgotten.
 */
#include <QAudioDevice>
#include <QAudioSource>
#include <QDebug>
#include <QMediaDevices>
#include <numbers>

#include "runtime/media/CameraPlaces.h"
#include "runtime/media/SyntheticCapture.h"
#include "runtime/media/SystemCameras.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/Device.h"

namespace aulivo {
namespace {

// Hands on the sound of one input as mono float samples. It runs from construction until the
// object goes, as the source ends with it.
class SystemMicrophone final : public CaptureDevices::Capture {
public:
    SystemMicrophone(const QAudioDevice& device, CaptureDevices::SoundReceiver receiver)
        : _receiver(std::move(receiver)), _source(device, format())
    {
        _stream = _source.start();
        if (!_stream) {
            // The object stays, but without a stream nothing is connected and the receiver is
            // never called.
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
        // Bytes may arrive in pieces that end inside a sample, so the rest waits for the next
        // call: of 10 bytes, 8 become two samples and 2 stay.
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
        auto all = _cameras->cameras();
        // CameraPlaces never gives up a place, so once a real camera has been listed the synthetic
        // ones don't come back.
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
        if (index < static_cast<int>(_cameras->cameras().size()))
            return _cameras->open(index, mode, std::move(receiver));
        if (!isDevicePlayed())
            return nullptr;
        // A quarter turn of hue tells the back camera's picture from the front one's.
        const double hue = index == 0 ? 0 : std::numbers::pi / 2;
        return makeSyntheticCamera(mode, std::move(receiver), hue);
    }

    std::unique_ptr<Capture> openMicrophone(int index, bool /*cancelsEcho*/, SoundReceiver receiver) override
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
        // With nobody to put the question, the caller at once gets what is known: "unknown" unless
        // an earlier answer is stored.
        if (!question())
            return answer(permission(kind));
        _question = question()(kind, [this, kind, answer = std::move(answer)](bool isAllowed) {
            // Stored before the call, so that permission() already agrees when the answer arrives.
            _permissions[kind] = isAllowed ? u"granted"_s : u"denied"_s;
            answer(_permissions[kind]);
        });
    }

    void withdrawQuestion() override { _question.reset(); }

    void forgetPermissions() override
    {
        withdrawQuestion();
        // From here on permission() says "unknown" again, whatever was answered.
        _permissions.clear();
    }

    // They offer no echo cancelling either. A played device's synthetic microphone does: there is no echo.
    bool canCancelEcho() override { return isDevicePlayed() && QMediaDevices::audioInputs().isEmpty(); }

private:
    static bool isDevicePlayed() { return Device::current().window.has_value(); }

    std::shared_ptr<CameraPlaces> _cameras = make<CameraPlaces>(std::make_unique<SystemCameras>());
    std::map<Kind, QString> _permissions;  // as answered
    std::shared_ptr<void> _question;       // that the user has been asked last
};

}  // namespace

std::shared_ptr<CaptureDevices> makeSystemCaptureDevices()
{
    return std::make_shared<SystemCaptureDevices>();
}

}  // namespace aulivo
