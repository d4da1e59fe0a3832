/*
 * Gathers the login record for the center server from singletons, which must already hold the
 * settings of the seminar, the own user and the choice of relays. The main fields are set in one
 * go, whatever their settings contain. Afterwards up to three more are added, each on its own
 * condition, so a reader has to expect that their keys are missing. Nothing is kept between calls:
 * a login for a reconnect reads the settings afresh.
 */
#include "foundation/join/LiveLoginArgument.h"

#include "core/SeminarCoreUtils.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/LiveStreamObserverConst.h"

namespace aulivo {
namespace {

using Cdn = AkamaiConfiguration;

}  // namespace

Value LiveLoginArgument::createWith(const QString& userName, bool reconnect, const QString& appMode)
{
    const auto define = LiveDefine::getInstance();
    const auto user = MyUserData::getInstance();
    const auto relays = LiveRelayConfiguration::getInstance();
    Value login = Value::record({
        // Who
        {u"userName"_s, userName},
        {u"reconnect"_s, reconnect},
        {u"publishID"_s, user->pid},
        {u"isObserver"_s, user->isObserver()},
        {u"seminarUserId"_s, define->seminarUserID()},
        {u"nearStationName"_s, define->nearStationName()},
        {u"tag"_s, define->tag()},
        {u"playerVersion"_s, define->playerVersion},
        // The seminar
        {u"seminarId"_s, define->seminarId()},
        {u"publicKey"_s, define->publicKey()},
        {u"roomKey"_s, define->roomKey()},
        {u"title"_s, define->seminarTitle()},
        {u"personalMaxLength"_s, define->audienceCapacity()},
        {u"maxLength"_s, define->hostCapacity()},
        {u"multiBitrate"_s, define->optionFMLE()},
        {u"isAutoRec"_s, define->optionAutoRecording()},
        {u"isUseAudio"_s, define->optionAudienceRemarking()},
        {u"disabledRandomPlay"_s, define->disabledRandomPlay()},
        {u"audienceRemarksAutoAssign"_s, define->audienceRemarksAutoAssign()},
        {u"reservedAudioSeminarMode"_s, define->reservedAudioSeminarMode()},
        {u"reservedAssignedInterface"_s, define->defaultPlayerLayout()},
        // Its servers and relays
        {u"videoFcsAddress"_s, define->centerServerAddress()},
        {u"videoApplicationName"_s, define->centerApplicationName()},
        {u"wbFcsAddress"_s, define->whiteBoardServerAddress()},
        {u"wbApplicationName"_s, define->whiteboardApplicationName()},
        {u"mcuList"_s, define->mcuList()},
        {u"transcodeProfiles"_s, define->transcodeProfiles()},
        {u"primaryCDNType"_s, relays->primaryCdnType()},
        {u"secondaryCDNType"_s, relays->secondaryCdnType()},
        {u"relaySamplingDuration"_s, LiveStreamObserverConst::maxDelayAudienceTime()},
        {u"akamaiCpCode"_s, Cdn::cpCode()},
        {u"akamaiChairmanHostServer"_s, Cdn::hostServer()},
        {u"akamaiChairmanStreamName"_s, Cdn::presenterStreamName()},
        {u"akamaiSpeakerStreamName"_s, Cdn::speakerStreamName()},
        {u"akamaiSharingStreamName"_s, Cdn::sharingStreamName()},
    });
    // An empty mode is left out rather than sent as an empty text, so a reader can tell from the
    // missing key that the caller asked for no particular mode.
    if (!appMode.isEmpty())
        login.set(u"applicationMode"_s, appMode);
    // Needs both the option and at least one name. With the option off, configured names stay out
    // of the record; with it on but no names, the key is missing although "multiBitrate" above
    // still carries the option.
    if (define->optionFMLE() && !Cdn::multiBitrateStreamNames().isEmpty())
        login.set(u"akamaiChairmanFMLEStreamNames"_s,
                  SeminarCoreUtils::convertVectorToArray(Cdn::multiBitrateStreamNames()));
    // Unlike the names above, these hang on no option: a single configured name is enough to send
    // them.
    if (!Cdn::transcoderStreamNames().isEmpty())
        login.set(u"transcoderStreamNames"_s, SeminarCoreUtils::convertVectorToArray(Cdn::transcoderStreamNames()));
    return login;
}

}  // namespace aulivo
