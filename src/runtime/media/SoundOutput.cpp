/*
 * Plays the mixer through a QAudioSink that pulls: it asks Source for bytes, and Source passes the
 * request on to the mixer. The sink and the device id are touched only in calls posted to
 * _onThread, which lives on the sound thread. An added track or a change of outputs leads to
 * openDevice; a mixer found empty while reading leads to closeWhenIdle.
 */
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
    // Unbuffered, since QIODevice would otherwise read ahead and mix sound before the device asks
    // for it.
    explicit Source(SoundOutput& output) : _output(output) { open(ReadOnly | Unbuffered); }

    [[nodiscard]] bool isSequential() const override { return true; }
    [[nodiscard]] qint64 bytesAvailable() const override { return 1 << 16; }  // silence never ends

protected:
    qint64 readData(char* data, qint64 size) override
    {
        // Only whole pairs are filled, or left and right would change places in the next read:
        // with 8 bytes to a pair, 4099 asked for give 4096.
        constexpr auto pairSize = static_cast<qint64>(sizeof(float) * SoundTrack::channels);
        const qint64 whole = size - size % pairSize;
        if (_output._mixer.isEmpty())
            _output.closeWhenIdle();
        _output._mixer.read({reinterpret_cast<float*>(data), static_cast<std::size_t>(whole) / sizeof(float)});
        return whole;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    SoundOutput& _output;
};

/// Stops before it ends: Qt's destructor still lets the sound thread go on, and PulseAudio aborts the process of a sink
/// that asks its closed device for more.
class SoundOutput::Sink final : public QAudioSink {
public:
    using QAudioSink::QAudioSink;
    ~Sink() override { stop(); }
};

SoundOutput& SoundOutput::instance()
{
    return *Singletons::get<SoundOutput>([] { return std::make_shared<SoundOutput>(); });
}

SoundOutput::SoundOutput() : _source(std::make_unique<Source>(*this))
{
    _thread.setObjectName(u"sound"_s);
    _onThread.moveToThread(&_thread);
    _source->moveToThread(&_thread);
}

SoundOutput::~SoundOutput()
{
    if (!_thread.isRunning())
        return;
    // Waits until the sink has ended on its own thread, while the event loop there still runs.
    // Called from the sound thread itself, it would wait forever.
    QMetaObject::invokeMethod(&_onThread, [this] { _sink.reset(); }, Qt::BlockingQueuedConnection);
    _thread.quit();
    _thread.wait();
}

void SoundOutput::add(const std::shared_ptr<SoundTrack>& track)
{
    _mixer.add(track);
    if (!_devices) {
        _devices = std::make_unique<QMediaDevices>();
        QObject::connect(_devices.get(), &QMediaDevices::audioOutputsChanged, _devices.get(), [this] { openDevice(); });
        if (QMediaDevices::defaultAudioOutput().isNull())
            qInfo("[SoundOutput] no sound device: streams play on unheard");
    }
    // Comes after the mixer has the track, since an empty mixer opens nothing. Each track needs
    // it: the device may have closed in between.
    openDevice();
}

void SoundOutput::openDevice()
{
    const QAudioDevice device = QMediaDevices::defaultAudioOutput();
    if (device.isNull() || _mixer.isEmpty())
        return;
    if (!_thread.isRunning())
        _thread.start(QThread::TimeCriticalPriority);
    QMetaObject::invokeMethod(&_onThread, [this, device] {
        const bool isOpen = _sink && _sink->state() != QAudio::StoppedState;  // else the sound server has gone
        if (isOpen && device.id() == _deviceId)
            return;
        QAudioFormat format;
        format.setSampleRate(SoundTrack::sampleRate);
        format.setChannelCount(SoundTrack::channels);
        format.setSampleFormat(QAudioFormat::Float);
        _deviceId = device.id();
        // A sink that fails to open is left stopped, so the next call tries again, even for the
        // same device.
        _sink = std::make_unique<Sink>(device, format);
        _sink->start(_source.get());
        if (_sink->error() != QAudio::NoError)
            qWarning() << "[SoundOutput]" << device.description() << "does not open:" << _sink->error();
    });
}

/// Called while the device fetches its samples, so it ends a little later.
void SoundOutput::closeWhenIdle()
{
    QMetaObject::invokeMethod(
        &_onThread,
        [this] {
            // Asked again, as a track may have come since. If one comes after this, its own
            // openDevice is queued behind and makes a new sink.
            if (_mixer.isEmpty())
                _sink.reset();
        },
        Qt::QueuedConnection);
}

}  // namespace aulivo
