/*
 * Plays a recording's video through a stream that can switch between variants, where file and
 * settings allow it, and leaves the rest to the base class. The user's choice, the last bit rate
 * and the layout's limit have to outlive a stream, so they are kept in the _previous fields:
 * closeNetStream() saves what the stream knows, and playStream() gives it to the next one. While
 * an adaptive stream is there, choices and limits act on it directly.
 */
#include "ondemand/video/OndemandAdaptiveVideoComponentModel.h"

#include "data/settings/OndemandDefine.h"
#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "ondemand/join/OndemandServerConnectionManager.h"

namespace aulivo {

using Self = OndemandAdaptiveVideoComponentModel;
using Told = VideoComponentModelEvent;
using StreamEvent = AdaptiveBitrateDynamicStreamEvent;

namespace {

/// Of the variant with that resolution, else of the best one below it; 0 without either.
double getBitRateByResolution(const AdaptiveBitrateDynamicStreamItem& item, double resolution)
{
    using Variant = AdaptiveBitrateDynamicStreamItem::Variant;
    const auto& variants = item.streams();
    if (const auto exact = std::ranges::find(variants, resolution, &Variant::resolution); exact != variants.end())
        return exact->rate;
    // Searching from the back finds the best lower variant only if they are sorted by ascending
    // resolution. With 360, 720 and 1080, a wish for 900 gives the rate of 720, and one for 240
    // gives 0.
    const auto below = std::find_if(variants.rbegin(), variants.rend(),
                                    [&](const Variant& variant) { return variant.resolution < resolution; });
    return below == variants.rend() ? 0 : below->rate;
}

}  // namespace

std::shared_ptr<AdaptiveBitrateDynamicStream> OndemandAdaptiveVideoComponentModel::adaptiveStream() const
{
    // Null both without a stream and with a plain one, so callers use it to tell whether there is
    // anything to switch.
    return std::dynamic_pointer_cast<AdaptiveBitrateDynamicStream>(ns());
}

// The stream

std::shared_ptr<PlayStream> OndemandAdaptiveVideoComponentModel::createNetStream()
{
    const auto* file = playedFile();
    const bool hasCdn = !OndemandDefine::getInstance()->streamServerProtocol.isEmpty();
    // Without a played file, its variants or a stream server protocol, the base class makes a
    // plain stream, and playStream() then takes the plain way as well.
    if (!file || !file->canUseAdaptiveBitrate() || !hasCdn)
        return OndemandVideoComponentModel::createNetStream();
    const auto stream = OndemandServerConnectionManager::createAdaptiveBitrateDynamicStream();
    if (!stream)
        return nullptr;
    stream->addEventListener({StreamEvent::WILL_CHANGE_BIT_RATE, StreamEvent::DID_CHANGE_BIT_RATE},
                             {this, &Self::passOnBitRate});
    prepare(*stream);
    return stream;
}

void OndemandAdaptiveVideoComponentModel::playStream(const QString& name)
{
    const auto stream = adaptiveStream();
    const auto* file = playedFile();
    if (!stream || !file)
        return OndemandVideoComponentModel::playStream(name);

    AdaptiveBitrateDynamicStreamItem item;
    for (const auto& variant : file->adaptiveBitrateOndemandStreamDatas)
        item.addStream(OndemandStreamData::getStreamName(variant.streamName), variant.bitRate, variant.resolution);
    // A choice is remembered as a resolution, not as a rate, because another file may have other
    // rates for it; it is looked up among this file's variants. Automatic mode goes on from the
    // last known rate instead, or from the item's initial one.
    if (_previousManualMode || _previousBitResolution > 0) {
        stream->manualSwitchMode(_previousManualMode);
        item.startRate = getBitRateByResolution(item, _previousBitResolution);
    } else {
        item.startRate = _previousAutoBitrate > 0 ? _previousAutoBitrate : item.initBitRate();
    }
    // The limit is set before playing starts, so that it already holds for the new stream's first
    // choice of variant.
    stream->setUpperLimitResolution(_previousUpperLimitResolution);
    stream->startPlay(item, OndemandDefine::getInstance()->fixedResolution());
}

void OndemandAdaptiveVideoComponentModel::closeNetStream()
{
    // One that is closed already knows nothing any more
    if (const auto stream = adaptiveStream(); stream && stream->currentStreamBitRate() > 0) {
        // These have to be read before the base class closes the stream. The chosen resolution
        // isn't among them, since it is stored at the moment the user chooses.
        _previousManualMode = stream->getManualSwitchMode();
        _previousAutoBitrate = stream->currentStreamBitRate();
        _previousUpperLimitResolution = stream->upperLimitResolution();
    }
    OndemandVideoComponentModel::closeNetStream();
}

void OndemandAdaptiveVideoComponentModel::passOnBitRate(const StreamEvent& event)
{
    // Only the two types registered in createNetStream() arrive here, so whatever isn't
    // WILL_CHANGE_BIT_RATE is DID_CHANGE_BIT_RATE.
    report(
        event.type() == StreamEvent::WILL_CHANGE_BIT_RATE ? Told::WILL_CHANGE_BIT_RATE : Told::DID_CHANGE_BIT_RATE,
        Value::record(
            {{u"bitRate"_s, event.bitRate}, {u"resolution"_s, event.resolution}, {u"manualMode"_s, event.manualMode}}));
}

// What the user chooses

void OndemandAdaptiveVideoComponentModel::switchToStreamResolution(int resolution)
{
    // Stored even without a stream, so that a choice made in the meantime takes effect in the next
    // playStream().
    _previousBitResolution = resolution;
    _previousManualMode = true;
    if (const auto stream = adaptiveStream()) {
        stream->manualSwitchMode(true);
        stream->switchToStreamResolution(resolution, true);
    }
}

void OndemandAdaptiveVideoComponentModel::switchToLowest()
{
    if (const auto stream = adaptiveStream()) {
        stream->manualSwitchMode(true);
        stream->switchToLowest();
    }
}

void OndemandAdaptiveVideoComponentModel::autoAdaptiveBitrate()
{
    // Both must be cleared: either one left over would make playStream() look up a rate by
    // resolution again.
    _previousBitResolution = 0;
    _previousManualMode = false;
    if (const auto stream = adaptiveStream())
        stream->manualSwitchMode(false);
}

double OndemandAdaptiveVideoComponentModel::currentResolution() const
{
    const auto stream = adaptiveStream();
    return stream ? stream->currentStreamResolution() : 0;
}

bool OndemandAdaptiveVideoComponentModel::manualSwitchMode() const
{
    const auto stream = adaptiveStream();
    return stream && stream->getManualSwitchMode();
}

// What the layout allows

void OndemandAdaptiveVideoComponentModel::setResolutionLimit(double limitResolution)
{
    const auto stream = adaptiveStream();
    if (!stream) {
        // Nothing can be switched now, so the limit waits for playStream(). With a stream,
        // closeNetStream() reads the limit back from it instead.
        _previousUpperLimitResolution = limitResolution;
        return;
    }
    // With a limit of 720, a stream at 1080 is switched down to 720 first, while one at 480 only
    // gets the limit. A limit of 0 means none and switches nothing.
    if (limitResolution > 0 && stream->currentStreamResolution() > limitResolution)
        stream->switchToStreamResolution(limitResolution, true);
    stream->setUpperLimitResolution(limitResolution);
}

void OndemandAdaptiveVideoComponentModel::clearResolutionLimit(double changeResolution)
{
    if (!ns())  // as while the network is away; a plain file leaves the limit as it is
        _previousUpperLimitResolution = 0;
    const auto stream = adaptiveStream();
    if (!stream)
        return;
    // The limit goes before the switch, the reverse of setResolutionLimit(), because the
    // resolution to return to may lie above it. With 0 the stream stays at its present variant for
    // now.
    stream->setUpperLimitResolution(0);
    if (changeResolution > 0)
        stream->switchToStreamResolution(changeResolution, true);
}

}  // namespace aulivo
