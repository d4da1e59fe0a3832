/*
 * Builds the staff's texts for a recording from its settings, its two server connections and the
 * presenter's stream. Each call reads the present state and keeps nothing, so the panel can ask
 * again at every update. The presenter's text takes the common sound and picture lines from the
 * base class and adds those of adaptive streaming.
 */
#include "qstaff/OndemandQstaffManager.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/settings/OndemandDefine.h"
#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "ondemand/join/OndemandServerConnectionManager.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "qstaff/QstaffPrefixUtil.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

using Word = QstaffPrefixUtil;

void OndemandQstaffManager::destroy()
{
    QstaffManager::destroy();
    forget();
}

QString OndemandQstaffManager::seminarInfo() const
{
    using Servers = OndemandServerConnectionManager;
    const auto define = OndemandDefine::getInstance();
    const auto below = [](const QString& name, const QString& value) { return createItemStr(name, value, {}, true); };
    // Without a stream server protocol the CDN connection is not asked at all. With one, the line
    // shows the root of its address, or "---" while it has none.
    const QString cdn = define->streamServerProtocol.isEmpty()
                            ? Word::MODE_NON_CDN
                            : getConnectedRootUrlFromCP(Servers::cdnStreaming()->connectionProxy());
    QStringList lines = {
        below(Word::INFO_OND_ID, define->ondemandId()), below(Word::INFO_PUBLIC_KEY, define->publicKey()),
        below(Word::INFO_CENTER_SERVER, getConnectedRootUrlFromCP(Servers::streaming()->connectionProxy())),
        below(Word::INFO_CDN_SERVER, cdn)};
    if (const QString name = OndemandViewingLogger::getInstance()->myUserName; !name.isEmpty())
        lines += createItemStr(Word::INFO_UID, name);  // not every recording asks for one
    return lines.join(u'\n');
}

/// Without the facts that a stream only has once it has been measured, or plays one of its variants.
QString OndemandQstaffManager::presenterInfo() const
{
    const auto model = VideoPlayModeManager::presenterVideoModel();
    const auto stream = std::dynamic_pointer_cast<AdaptiveBitrateDynamicStream>(streamOf(model));
    // The cast gives null for a missing stream as well as for one of another kind, and the base
    // text covers both.
    if (!stream)
        return QstaffManager::presenterInfo();
    // This line has no condition of its own, but statusText() drops it with the rest when the
    // stream has no statistics yet.
    QStringList adaptive = {createItemStr(Word::NS_BUFFER, bufferText(*stream), Word::UNIT_SEC, true)};
    if (stream->maxBandwidth() > 0)
        adaptive += createItemStr(Word::NS_MAX_BW, numbers::toFixed(stream->maxBandwidth(), 2), Word::UNIT_KBPS);
    const auto addFact = [&](const QString& name, double value, const QString& unit) {
        // Zero, a negative number or NaN fails this test, so an unknown value leaves no line
        // instead of a misleading 0.
        if (value > 0)
            adaptive += createItemStr(name, numbers::toText(value), unit);
    };
    addFact(Word::NS_SELECTED_BITRATE, stream->currentStreamBitRate(), Word::UNIT_KBPS);
    addFact(Word::NS_RESOLUTION, stream->currentStreamResolution(), Word::UNIT_PIXEL);
    return statusText(model, getDefaultAudioVideoInfos(model), adaptive);
}

void OndemandQstaffManager::requestCopyAppDebugInfo() const
{
    copySettings(OndemandDefine::getInstance()->getData());
}

}  // namespace aulivo
