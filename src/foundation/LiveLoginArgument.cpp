/*
 * Builds the record with which a client logs in to a seminar. The caller gives the user name, the
 * reconnect flag and the mode; the rest is read from the shared settings, user data and relay
 * configuration at the moment of the call, so these must be filled beforehand. Three keys are
 * added only when there is something to put under them.
 */
#include "foundation/LiveLoginArgument.h"

#include "core/SeminarCoreUtils.h"
#include "data/AkamaiConfiguration.h"
#include "data/LiveDefine.h"
#include "foundation/MyUserData.h"
#include "net/LiveRelayConfiguration.h"
#include "net/LiveStreamObserverConst.h"

namespace aulivo {
namespace {

using Cdn = AkamaiConfiguration;

}  // namespace

Value LiveLoginArgument::createWith(const QString& userName, bool reconnect, const QString& appMode)
{
    const auto define = LiveDefine::getInstance();
    const auto user = MyUserData::getInstance();
    const auto relays = LiveRelayConfiguration::getInstance();
    // These keys are present even if their setting is empty. Some are named unlike their source:
    // with a host capacity of 3 and an audience capacity of 500, maxLength is 3 and
    // personalMaxLength is 500. LiveCore::run() takes the user's uid from userName.
    Value login = Value::record({
        // Who
        {u"userName"_qs, userName},
        {u"reconnect"_qs, reconnect},
        {u"publishID"_qs, user->pid},
        {u"isObserver"_qs, user->isObserver()},
        {u"seminarUserId"_qs, define->seminarUserID()},
        {u"nearStationName"_qs, define->nearStationName()},
        {u"tag"_qs, define->tag()},
        {u"playerVersion"_qs, define->playerVersion},
        // The seminar
        {u"seminarId"_qs, define->seminarId()},
        {u"publicKey"_qs, define->publicKey()},
        {u"roomKey"_qs, define->roomKey()},
        {u"title"_qs, define->seminarTitle()},
        {u"personalMaxLength"_qs, define->audienceCapacity()},
        {u"maxLength"_qs, define->hostCapacity()},
        {u"multiBitrate"_qs, define->optionFMLE()},
        {u"isAutoRec"_qs, define->optionAutoRecording()},
        {u"isUseAudio"_qs, define->optionAudienceRemarking()},
        {u"disabledRandomPlay"_qs, define->disabledRandomPlay()},
        {u"audienceRemarksAutoAssign"_qs, define->audienceRemarksAutoAssign()},
        {u"reservedAudioSeminarMode"_qs, define->reservedAudioSeminarMode()},
        {u"reservedAssignedInterface"_qs, define->defaultPlayerLayout()},
        // Its servers and relays
        {u"videoFcsAddress"_qs, define->centerServerAddress()},
        {u"videoApplicationName"_qs, define->centerApplicationName()},
        {u"wbFcsAddress"_qs, define->whiteBoardServerAddress()},
        {u"wbApplicationName"_qs, define->whiteboardApplicationName()},
        {u"mcuList"_qs, define->mcuList()},
        {u"transcodeProfiles"_qs, define->transcodeProfiles()},
        {u"primaryCDNType"_qs, relays->primaryCdnType()},
        {u"secondaryCDNType"_qs, relays->secondaryCdnType()},
        {u"relaySamplingDuration"_qs, LiveStreamObserverConst::maxDelayAudienceTime()},
        {u"akamaiCpCode"_qs, Cdn::cpCode()},
        {u"akamaiChairmanHostServer"_qs, Cdn::hostServer()},
        {u"akamaiChairmanStreamName"_qs, Cdn::presenterStreamName()},
        {u"akamaiSpeakerStreamName"_qs, Cdn::speakerStreamName()},
        {u"akamaiSharingStreamName"_qs, Cdn::sharingStreamName()},
    });
    // An empty mode leaves the key out altogether, so a reader can tell it from a mode that was
    // given.
    if (!appMode.isEmpty())
        login.set(u"applicationMode"_qs, appMode);
    // Needs both the option and at least one name. With the option on and no names, multiBitrate
    // above is still true while this key is missing.
    if (define->optionFMLE() && !Cdn::multiBitrateStreamNames().isEmpty())
        login.set(u"akamaiChairmanFMLEStreamNames"_qs,
                  SeminarCoreUtils::convertVectorToArray(Cdn::multiBitrateStreamNames()));
    // Depends on the names alone, whatever optionFMLE() says.
    if (!Cdn::transcoderStreamNames().isEmpty())
        login.set(u"transcoderStreamNames"_qs, SeminarCoreUtils::convertVectorToArray(Cdn::transcoderStreamNames()));
    return login;
}

}  // namespace aulivo
