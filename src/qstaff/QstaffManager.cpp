/*
 * Checks the secret row of taps and turns the state of the session's streams into lines of text.
 * Two timers drive it: one forgets a row begun too slowly, the other asks listeners once a second
 * to read the texts again. The texts are not stored; each request goes from a video model to its
 * stream and its statistics. Subclasses add the session's facts and reuse the line helpers.
 */
#include "qstaff/QstaffManager.h"

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "core/Dumper.h"
#include "core/Secrets.h"
#include "net/ConnectionProxy.h"
#include "qstaff/QstaffPrefixUtil.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/platform/Clipboard.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

using Word = QstaffPrefixUtil;
using numbers::toFixed;

namespace {

QString kilobits(double bytesPerSecond)
{
    // A kilobit has 1024 bits here: 16000 bytes per second give 16000 * 8 / 1024 = "125.00".
    return toFixed(bytesPerSecond * 8 / 1024, 2);
}

}  // namespace

void QstaffManager::initialize()
{
    EventSource::initialize();
    _unlockTimer->addEventListener(Timer::timer, {this, [this] { _unlockedIndex = 0; }});
    _updateTimer->addEventListener(
        Timer::timer,
        {this, [this] { dispatchEvent(make<QstaffDialogManagerEvent>(QstaffDialogManagerEvent::DID_UPDATE)); }});
}

void QstaffManager::destroy()
{
    // With no keys left, any further tap counts as wrong, so DID_AUTH cannot come until keys are
    // set again.
    _unlockKeys.clear();
    _unlockTimer->reset();
    _updateTimer->reset();
}

/// A wrong tap is not the first one of a new row.
void QstaffManager::authUnlockKey(int key)
{
    // Stopped at each tap, so the half second is counted anew from the latest right one.
    _unlockTimer->reset();
    // The size is tested first, which keeps the index in range and also rejects taps when there
    // are no keys. With the row 37, 39 the taps 37, 37, 39 fail: the second sets the index back to
    // 0, where 39 does not match.
    if (_unlockedIndex >= _unlockKeys.size() || _unlockKeys[_unlockedIndex] != key) {
        _unlockedIndex = 0;
        return;
    }
    if (++_unlockedIndex < _unlockKeys.size())
        return _unlockTimer->start();
    // Reset before the event goes out, so listeners find the manager ready for a new row.
    _unlockedIndex = 0;
    dispatchEvent(make<QstaffDialogManagerEvent>(QstaffDialogManagerEvent::DID_AUTH));
}

// The streams

QString QstaffManager::presenterInfo() const
{
    return textWithSound(VideoPlayModeManager::presenterVideoModel());
}

QString QstaffManager::speakerInfo() const
{
    return textWithSound(VideoPlayModeManager::speakerVideoModel());
}

QString QstaffManager::sharingInfo() const
{
    return statusText(VideoPlayModeManager::sharingVideoModel(), {});
}

QString QstaffManager::movieInfo() const
{
    return textWithSound(VideoPlayModeManager::movieVideoModel());
}

QString QstaffManager::textWithSound(const Model& model)
{
    return statusText(model, getDefaultAudioVideoInfos(model));
}

std::shared_ptr<PlayStream> QstaffManager::streamOf(const Model& model)
{
    return model ? model->ns() : nullptr;
}

QString QstaffManager::statusText(const Model& model, const QStringList& before, const QStringList& after)
{
    const QStringList video = getDefaultVideoInfos(model);
    // Empty picture lines mean that there is no stream or no statistics, and then the lines before
    // and after are dropped too.
    return video.isEmpty() ? Word::NS_NOT : (before + video + after).join(u'\n');
}

QStringList QstaffManager::getDefaultAudioVideoInfos(const Model& model)
{
    const auto stream = streamOf(model);
    // A missing stream and one not yet measured both end as nullopt, so one test serves for both.
    const auto measured = stream ? stream->statistics() : std::nullopt;
    if (!measured)
        return {};
    return {createItemStr(Word::AUDIO_BITRATE, kilobits(measured->audioBytesPerSecond), Word::UNIT_KBPS)};
}

QStringList QstaffManager::getDefaultVideoInfos(const Model& model)
{
    const auto stream = streamOf(model);
    const auto measured = stream ? stream->statistics() : std::nullopt;
    if (!measured)
        return {};
    return {createItemStr(Word::VIDEO_BITRATE, kilobits(measured->videoBytesPerSecond), Word::UNIT_KBPS),
            createItemStr(Word::VIDEO_FPS, toFixed(stream->framesPerSecond(), 2)),
            createItemStr(Word::VIDEO_DROP_FRAME, QString::number(measured->droppedFrames)),
            createItemStr(Word::NS_TIME_STAMP, toFixed(stream->time(), 2), Word::UNIT_SEC)};
}

QString QstaffManager::bufferText(const PlayStream& stream)
{
    // A length of 1.5 and a time of 3 give "1.50/3.00".
    return toFixed(stream.bufferLength(), 2) + u'/' + toFixed(stream.bufferTime(), 2);
}

// Lines

QString QstaffManager::createItemStr(const QString& name, const QString& value, const QString& unit, bool useIndent)
{
    // Name "A", value "5" and unit "s" give "A : 5[s]"; with the indent, the value moves to a line
    // of its own.
    const QString item = name + u" :"_s + (useIndent ? u"\n    "_s : u" "_s) + value;
    return unit.isEmpty() ? item : item + u'[' + unit + u']';
}

QString QstaffManager::getModeStr(bool isOn)
{
    return isOn ? Word::FLAG_ON : Word::FLAG_OFF;
}

QString QstaffManager::getConnectedRootUrlFromCP(const std::shared_ptr<ConnectionProxy>& proxy)
{
    const QString uri = proxy ? proxy->uri() : QString();
    return uri.isEmpty() ? UNKNOWN : uri.section(u'/', 0, 2);
}

// To the clipboard

void QstaffManager::requestCopySemInfo() const
{
    clipboard::write(u"【Infomation】\n"_s + QString(23, u'-') + u'\n' + seminarInfo());
}

void QstaffManager::copySettings(const Value& settings)
{
    // Masked while still structured values, because the dump puts everything into one plain text.
    clipboard::write(Dumper::dump(maskSecrets(settings)));
}

}  // namespace aulivo
