#include "runtime/media/SoundOutput.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QDebug>
#include <QIODevice>

#include "runtime/object/Singletons.h"

namespace aulivo {

/// Where the device fetches its samples.
class SoundOutput::Source final : public QIODevice {
public:
    explicit Source(SoundMixer& mixer) : _mixer(mixer) { open(ReadOnly | Unbuffered); }

    [[nodiscard]] bool isSequential() const override { return true; }
    [[nodiscard]] qint64 bytesAvailable() const override { return 1 << 16; }  // silence never ends

protected:
    qint64 readData(char* data, qint64 size) override
    {
        constexpr auto pairSize = static_cast<qint64>(sizeof(float) * SoundTrack::channels);
        const qint64 whole = size - size % pairSize;
        _mixer.read({reinterpret_cast<float*>(data), static_cast<std::size_t>(whole) / sizeof(float)});
        return whole;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    SoundMixer& _mixer;
};

SoundOutput& SoundOutput::instance()
{
    return *Singletons::get<SoundOutput>([] { return std::make_shared<SoundOutput>(); });
}

SoundOutput::SoundOutput() : _source(std::make_unique<Source>(_mixer))
{
    _thread.setObjectName(u"sound"_qs);
    _onThread.moveToThread(&_thread);
    _source->moveToThread(&_thread);
}

SoundOutput::~SoundOutput()
{
    if (!_thread.isRunning())
        return;
    QMetaObject::invokeMethod(
        &_onThread, [this] { _sink.reset(); }, Qt::BlockingQueuedConnection);
    _thread.quit();
    _thread.wait();
}

void SoundOutput::add(const std::shared_ptr<SoundTrack>& track)
{
    _mixer.add(track);
    if (_devices)
        return;
    _devices = std::make_unique<QMediaDevices>();
    QObject::connect(_devices.get(), &QMediaDevices::audioOutputsChanged, _devices.get(), [this] { openDevice(); });
    openDevice();
}

void SoundOutput::openDevice()
{
    const QAudioDevice device = QMediaDevices::defaultAudioOutput();
    if (device.isNull()) {
        qInfo("[SoundOutput] no sound device: streams play on unheard");
        return;
    }
    if (!_thread.isRunning())
        _thread.start(QThread::TimeCriticalPriority);
    QMetaObject::invokeMethod(&_onThread, [this, device] {
        QAudioFormat format;
        format.setSampleRate(SoundTrack::sampleRate);
        format.setChannelCount(SoundTrack::channels);
        format.setSampleFormat(QAudioFormat::Float);
        _sink = std::make_unique<QAudioSink>(device, format);
        _sink->start(_source.get());
        if (_sink->error() != QAudio::NoError)
            qWarning() << "[SoundOutput]" << device.description() << "does not open:" << _sink->error();
    });
}

}  // namespace aulivo
