/*
 * Writes the texts that tell the staff about a live room, and runs two tests of its content
 * network. The texts are put together at each call from what the session's singletons hold at that
 * moment. A test first has to pass canDebugCdn(); then streamingTarget() turns its type into a
 * target that has a stream. From there one test sends a notice of delay under the stream's name,
 * and the other turns to the stream observer with the target itself.
 */
#include "qstaff/LiveQstaffManager.h"

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "net/video/IDynamicStream.h"
#include "qstaff/QstaffPrefixUtil.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

using Word = QstaffPrefixUtil;

void LiveQstaffManager::destroy()
{
    QstaffManager::destroy();
    forget();
}

// Texts

QString LiveQstaffManager::seminarInfo() const
{
    using Servers = LiveServerConnectionManager;
    const auto define = LiveDefine::getInstance();
    const auto me = MyUserData::getInstance();
    const auto below = [](const QString& name, const QString& value) { return createItemStr(name, value, {}, true); };
    const auto server = [&](const QString& name, const std::shared_ptr<Servers>& manager) {
        return below(name, getConnectedRootUrlFromCP(manager->connectionProxy()));
    };
    // May be empty, and then the line shows UNKNOWN in place of an address.
    const QString edge = LiveRelayConnectionManager::getEdgeIP();
    return QStringList{below(Word::INFO_SEM_ID, define->seminarId()),
                       below(Word::INFO_PUBLIC_KEY, define->publicKey()),
                       server(Word::INFO_CENTER_SERVER, Servers::center()),
                       server(Word::INFO_WB_SERVER, Servers::whiteboard()),
                       server(Word::INFO_CDN_SERVER, Servers::relay()),
                       below(Word::INFO_CDN_IP, edge.isEmpty() ? UNKNOWN : edge),
                       server(Word::INFO_MOVIE_SERVER, Servers::movie()),
                       createItemStr(Word::INFO_UID, me->uid),
                       createItemStr(Word::MODE_OBSERVER, getModeStr(me->isObserver()))}
        .join(u'\n');
}

QString LiveQstaffManager::presenterInfo() const
{
    const auto model = VideoPlayModeManager::presenterVideoModel();
    // Without a stream there are no figures to show, so NS_NOT stands for the whole text.
    const auto stream = streamOf(model);
    if (!stream)
        return Word::NS_NOT;
    // This goes by the default codec in the seminar's settings and not by the stream itself, so
    // the line tells what is set, not what was measured.
    const bool isH264 = LiveDefine::getInstance()->defaultVideoCodec() == u"h264"_s;
    // The class of the stream decides: the cast gives null for one that doesn't implement
    // IDynamicStream, and the mode is then shown as off.
    const bool isFromEncoder = dynamic_cast<const IDynamicStream*>(stream.get()) != nullptr;
    const QStringList modes = {createItemStr(Word::MODE_H264, getModeStr(isH264)),
                               createItemStr(Word::MODE_FMLE, getModeStr(isFromEncoder))};
    const int suspended = LiveStreamObserverManager::getInstance()->presenterStreamSuspendTimeMsec();
    return statusText(model, modes + getDefaultAudioVideoInfos(model), {suspendLine(suspended, *stream)});
}

// Works as presenterInfo() does, but without the two lines on modes, which are worked out for the
// presenter alone.
QString LiveQstaffManager::speakerInfo() const
{
    const auto model = VideoPlayModeManager::speakerVideoModel();
    const auto stream = streamOf(model);
    if (!stream)
        return Word::NS_NOT;
    const int suspended = LiveStreamObserverManager::getInstance()->speakerStreamSuspentTimeMsec();
    return statusText(model, getDefaultAudioVideoInfos(model), {suspendLine(suspended, *stream)});
}

QString LiveQstaffManager::suspendLine(int suspendedMs, const PlayStream& stream)
{
    // Dividing by 1000.0 keeps the fraction that a division of integers would drop: 1234 ms become
    // 1.23, followed by the buffer's text in brackets.
    const QString times = numbers::toFixed(suspendedMs / 1000.0, 2) + u'(' + bufferText(stream) + u')';
    return createItemStr(Word::NS_SUSPEND, times, Word::UNIT_SEC, true);
}

void LiveQstaffManager::requestCopyAppDebugInfo() const
{
    copySettings(LiveDefine::getInstance()->getData());
}

// Tests of the content network

bool LiveQstaffManager::isCdnDebugUnlockKey(const QString& key) const
{
    // As long as no key is stored nothing matches, not even an empty input, and the tests stay
    // locked.
    return !_cdnDebugUnlockKey.isEmpty() && key == _cdnDebugUnlockKey;
}

bool LiveQstaffManager::canDebugCdn(const QString& unlockKey) const
{
    // All four conditions must hold. The key is compared first, so with a wrong one neither the
    // user list nor the connection is asked.
    return isCdnDebugUnlockKey(unlockKey) && UserList::getInstance()->isPresentPresenter() &&
           MyUserData::getInstance()->isListening() && LiveServerConnectionManager::relay()->isConnected();
}

void LiveQstaffManager::requestSendDelay(const QString& unlockKey, const QString& type) const
{
    // Each obstacle ends in an empty name: a failed check, an unknown type, a target without a
    // stream, or a stream for which no name is found. One test below then covers them all.
    const auto target = canDebugCdn(unlockKey) ? streamingTarget(type) : std::nullopt;
    const QString name = target ? streamName(*target, type == TYPE_PRESENTER_MOBILE) : QString();
    if (name.isEmpty())
        return;
    // Nothing has been measured for this test, so the list of ten times holds zeros.
    const Value noTimes = Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    ClientEventLogger::noticeStreamingTrouble(name, ClientEventLogger::STREAMING_DELAY, noTimes);
}

void LiveQstaffManager::requestSendEfo(const QString& unlockKey, const QString& type) const
{
    const auto target = canDebugCdn(unlockKey) ? streamingTarget(type) : std::nullopt;
    // The target is enough here and no name is needed, so both presenter types have the same
    // effect.
    if (target)
        LiveStreamObserverManager::getInstance()->dontWorkRefreshHandlerForDebug(*target);
}

std::optional<LiveQstaffManager::Target> LiveQstaffManager::streamingTarget(const QString& type)
{
    // Two types lead to Presenter. What sets them apart is the name of the stream, for which
    // requestSendDelay() looks at the type again.
    static const QHash<QString, Target> targets = {{TYPE_PRESENTER_PC, Presenter},
                                                   {TYPE_PRESENTER_MOBILE, Presenter},
                                                   {TYPE_SPEAKER, Speaker},
                                                   {TYPE_SHARING, Sharing}};
    const auto target = targets.constFind(type);
    // A known type isn't enough: its target must have a stream at this moment. The comparison with
    // the end comes first, as the end must not be dereferenced.
    return target != targets.cend() && streamOf(modelOf(*target)) ? std::optional(*target) : std::nullopt;
}

LiveQstaffManager::Model LiveQstaffManager::modelOf(Target target)
{
    switch (target) {
    case Presenter: return VideoPlayModeManager::presenterVideoModel();
    case Speaker: return VideoPlayModeManager::speakerVideoModel();
    // Leaves the switch for the return below it, which gives the function a result on every path.
    case Sharing: break;
    }
    return VideoPlayModeManager::sharingVideoModel();
}

QString LiveQstaffManager::streamName(Target target, bool isMobile)
{
    // The presenter goes first because its name may come from the stream itself, ahead of any
    // question about Akamai.
    if (target == Presenter)
        return getCurrentPresenterStreamName(isMobile);
    const bool useAkamai = LiveRelayConfiguration::getInstance()->useAkamai();
    if (target == Sharing)
        return useAkamai ? AkamaiConfiguration::sharingStreamName()
                         : LiveDesktopSharingStatusDataManager::getInstance()->key();
    if (useAkamai)
        return AkamaiConfiguration::speakerStreamName();
    const auto speaker = UserList::getInstance()->speaker();
    // Without a speaker the name is empty, and requestSendDelay() sends nothing.
    return speaker ? speaker->pid : QString();
}

/// Mobile clients can't play H.264 as it is sent: they get a converted stream.
QString LiveQstaffManager::getCurrentPresenterStreamName(bool isMobile)
{
    const auto stream = streamOf(modelOf(Presenter));
    // A name found for the stream's bitrate wins over all that follows, for mobile clients too.
    if (const QString name = VideoComponentModel::bitrateName(stream); !name.isEmpty())
        return name;
    const auto presenter = UserList::getInstance()->presenter();
    // Counts on a presenter being in the list. canDebugCdn() asks for one before
    // requestSendDelay() gets here, and a new caller has to do the same.
    const bool isConverted = isMobile && presenter->isH264;
    // Of the converted streams the first is taken; value(0) gives an empty name when the list has
    // none.
    if (LiveRelayConfiguration::getInstance()->useAkamai())
        return isConverted ? AkamaiConfiguration::transcoderStreamNames().value(0)
                           : AkamaiConfiguration::presenterStreamName();
    // With the pid "ab12", a mobile client gets "flv1_ab12" if the presenter sends H.264; in the
    // other cases the name is "ab12".
    return isConverted ? u"flv1_"_s + presenter->pid : presenter->pid;
}

}  // namespace aulivo
