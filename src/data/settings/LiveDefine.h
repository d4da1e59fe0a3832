/*
 * Describes the live login's settings as callable members, each tied to one key of the result and
 * converted only when called. A login builds a whole new record: the previous one is emptied and
 * let go, setData() stores the result and fills the dependent configurations, and only then does
 * the record count as filled. While setData() runs, getInstance() already returns the new record
 * but initialized() is still false. Since a login changes the object, fetch it through
 * getInstance() each time; a kept pointer can read as empty after the next login.
 */
#pragma once

#include "data/settings/CurrentDefine.h"

namespace aulivo {

/// The settings of the live seminar that was logged in to last: made anew by each login, kept after the seminar's end.
class LiveDefine final : public CurrentDefine<LiveDefine> {
public:
    using CurrentDefine::CurrentDefine;

    /// Builds the record of a new login, and with it the CDN configuration and the desktop-sharing settings.
    static void createWithObject(const Value& data);
    // Afterwards getInstance() returns null and initialized() is false until the next
    // createWithObject(). No notification is posted.
    static void forget();  ///< as before the first login

    // Who and what
    const TextSetting seminarId{*this, "seminarId"};
    const TextSetting publicKey{*this, "publicKey"};
    // The key is "roomId" although the member says roomKey; OndemandDefine uses the same pair.
    const TextSetting roomKey{*this, "roomId"};
    const TextSetting seminarTitle{*this, "title"};
    const TextSetting seminarUserID{*this, "seminarUserId"};
    const TextSetting publishID{*this, "publishId"};
    const TextSetting presenterKey{*this, "presenterKey"};
    const TextSetting uuid{*this, "uuid"};
    // Read as text and not as a flag, so compare it with "1"; testing for a non-empty text would
    // also accept "0".
    const TextSetting isObserver{*this, "isObserver"};  ///< "1" for an observer
    const TextSetting nearStationName{*this, "nearStationName"};
    const NumberSetting audienceCapacity{*this, "audienceMaxLength"};
    const NumberSetting hostCapacity{*this, "hostMaxLength"};

    // Servers, connections and relays
    const ListSetting relayServers{*this, "relayServers"};  ///< {type, address, applicationName}, primary first
    // Unlike relayServers, whose entries each carry an applicationName, the application for these
    // addresses comes from a setting of its own.
    const ListSetting customRelayAddressList{*this, "customRelayAddressList"};
    const TextSetting customRelayApplicationName{*this, "customRelayApplicationName"};
    const ListSetting quazelCdnAddressList{*this, "quazelCdnAddressList"};
    const TextSetting quazelCDNApplicationName{*this, "quazelCdnApplicationName"};
    const TextSetting quazelRelayAmfUrl{*this, "quazelRelayAmfUrl"};
    const NumberSetting quazelRelayMaxQueueBytesThreshold{*this, "quazelRelayMaxQueueBytesThreshold"};
    const NumberSetting quazelRelayAlertQueueBytesThreshold{*this, "quazelRelayAlertQueueBytesThreshold"};
    const TextSetting relayIPConvertFormat{*this, "relayIPConvertFormat"};  ///< "{0}" stands for the edge's address
    const TextSetting movieFmsAddress{*this, "movieFmsAddress"};
    const TextSetting movieApplicationName{*this, "movieApplicationName"};
    const TextSetting movieInstanceName{*this, "movieInstanceName"};
    const TextSetting fmleManagerServerAddress{*this, "fmleManagementServerAddress"};
    const TextSetting fmleManagerApplicationName{*this, "fmleManagementApplicationName"};
    const TextSetting fmleStreamPrefix{*this, "fmleStreamPrefix"};
    const ListSetting mcuList{*this, "mcuList"};
    const ListSetting transcodeProfiles{*this, "transcodeProfiles"};
    const TextSetting communicationstreamName{*this, "communicationstreamName"};
    const NumberSetting communicationstreamPingIntervalSeconds{*this, "communicationstreamPingInterval"};
    const NumberSetting pingIntervalSeconds{*this, "pingInterval"};  ///< 0: the connection's own default
    // To get a time, multiply by the interval: 3 checks at 10 seconds make about 30 seconds.
    const NumberSetting pingOutTime{*this, "pingOutTime"};  ///< a number of missed checks, not a time; 0: the default

    // Options, capacities and layout
    const FlagSetting optionSharing{*this, "sharingOption"};
    const FlagSetting optionFMLE{*this, "fmleOption"};
    const FlagSetting optionAudienceRemarking{*this, "audienceRemarksOption"};
    const FlagSetting enabledMobileRemarks{*this, "enabledMobileRemarks"};
    const FlagSetting audienceRemarksAutoAssign{*this, "audienceRemarksAutoAssign"};
    const FlagSetting reservedAudioSeminarMode{*this, "reservedAudioSeminarMode"};
    const FlagSetting disabledRandomPlay{*this, "disabledRandomPlay"};
    const FlagSetting isPublicSeminar{*this, "publicSeminar"};
    const IntegerSetting defaultPlayerLayout{*this, "defaultPlayerLayout"};
    const FlagSetting isLayoutProtect{*this, "isLayoutProtect"};

    // Camera, microphone and stream tuning
    const NumberSetting presenterBandwidth{*this, "chairmanStaticBandwidth"};  ///< kilobits per second
    // The server says "chairman" where the members say presenter; the presenter settings of this
    // group all read chairman keys, as AkamaiConfiguration::presenterStreamName() does. Rename the
    // member if need be, but not the key, or the lookup finds nothing.
    const NumberSetting presenterCameraWidth{*this, "chairmanStaticCamWidth"};
    const NumberSetting presenterCameraHeight{*this, "chairmanStaticCamHeight"};
    // Only the camera size has a wide variant; bandwidth and sampling rate have just the one
    // "Static" key for each role.
    const NumberSetting presenterWideCameraWidth{*this, "chairmanWideCamWidth"};
    const NumberSetting presenterWideCameraHeight{*this, "chairmanWideCamHeight"};
    const NumberSetting presenterAudioSamplingrate{*this, "chairmanStaticMicRate"};
    const NumberSetting speakerBandwidth{*this, "speakerStaticBandwidth"};  ///< kilobits per second
    const NumberSetting speakerCameraWidth{*this, "speakerStaticCamWidth"};
    const NumberSetting speakerCameraHeight{*this, "speakerStaticCamHeight"};
    const NumberSetting speakerWideCameraWidth{*this, "speakerWideCamWidth"};
    const NumberSetting speakerWideCameraHeight{*this, "speakerWideCamHeight"};
    const NumberSetting speakerAudioSamplingrate{*this, "speakerStaticMicRate"};
    const NumberSetting defaultFPS{*this, "defaultCameraFps"};
    const NumberSetting videoQuality{*this, "videoQuality"};
    const TextSetting defaultVideoCodec{*this, "defaultVideoCodec"};
    const NumberSetting defaultAudioVolume{*this, "defaultAudioVolume"};  ///< 0: the user record's own default
    // Both buffer times use the same setting type and so the same conversion; change the type of
    // one only together with the other.
    const BufferTimeSetting defaultBufferTime{*this, "defaultBufferTime"};
    const BufferTimeSetting additionalBufferTime{*this,
                                                 "additionalBufferTime"};  ///< 0: remote events are not held back
    // The fallback is not applied here. All number settings share one converter, which knows
    // nothing of the default of a single key, so the reader gets 0 and has to turn it into 13
    // itself. SeminarDefine::userNameMaxLength() differs: it applies its default in the getter.
    const NumberSetting streamObserverDelayStreamingLimitSecondsThreshold{
        *this, "streamObserverDelayStreamingLimitSecondsThreshold"};  ///< 0: 13
    const NumberSetting streamObserverStartTimeoutStreamingLimitSecondsThreshold{
        *this, "streamObserverStartTimeoutStreamingLimitSecondsThreshold"};  ///< 0: 13

    // Chat, banners, pages and links
    const NumberSetting maxChatMessageByteLength{*this, "maxChatMessageByteLength"};
    const NumberSetting limitRepeatedSendDurationSeconds{
        *this, "limitRepeatedSendChatMessageDurationSeconds"};  ///< 0: no limit
    const TextSetting chatLogUrl{*this, "chatLogUrl"};
    const ListSetting bannerImageURL{*this, "bannerUrl"};
    // Qt timers take milliseconds, so a value of 2 has to become 120000 for them.
    const NumberSetting bannerRotationDuration{*this, "bannerDuration"};  ///< minutes
    const ListSetting uploadedImageDocuments{*this, "uploadDocuments"};
    const TextSetting fileCabinetURL{*this, "filecabinetUrl"};
    const TextSetting uploadDocumentURL{*this, "uploadDocumentUrl"};
    const TextSetting individualInductionUrl{*this, "individualInductionUrl"};

    // Derived
    [[nodiscard]] bool isRehearsal() const;
    // The id decides first: with a seminarId of "a_rehearsal" the result is false whatever
    // "autoRecOption" holds.
    [[nodiscard]] bool optionAutoRecording() const;  ///< never in a rehearsal
    [[nodiscard]] bool hasbannerImageURL() const;

    // Sent, too, but nobody reads them yet
    const TextSetting roomName{*this, "roomName"};
    // The converter runs only on a call, so a malformed value under one of these unread keys goes
    // unnoticed until somebody starts to use it.
    const FlagSetting isLoginedUser{*this, "loginedUser"};
    const FlagSetting usingInternetExplorer{*this, "isIe"};
    const ListSetting movieProtocolList{*this, "movieProtocolList"};
    const ListSetting movieFlvPath{*this, "movieFlvPath"};
    const FlagSetting optionSharingWithCam{*this, "sharingWithCamOption"};
    const FlagSetting optionRecording{*this, "recordOption"};
    const FlagSetting optionFormEnquete{*this, "researchOption"};
    const FlagSetting optionSocialStream{*this, "socialStreamOption"};
    const FlagSetting optionLessVideo{*this, "lessVideoOption"};
    const FlagSetting optionRTMPS{*this, "priorityRtmpsConnectionOption"};
    const FlagSetting optionChatView{*this, "chatViewOption"};
    const FlagSetting optionMovie{*this, "movieOption"};
    const NumberSetting isUseLocalSource{*this, "isUseLocalSource"};
    const NumberSetting presenterLabelBandwidth{*this, "chairmanStaticLabelBandwidth"};
    const NumberSetting speakerLabelBandwidth{*this, "speakerStaticLabelBandwidth"};
    const NumberSetting sharingBandwidth{*this, "sharingStaticBandwidth"};
    const NumberSetting audienceRandomPlayBandwidth{*this, "randomStaticBandwidth"};
    // The random-play keys follow no single pattern: "randomStatic…" for the bandwidth,
    // "audienceRandomStatic…" for the size, "audienceRandomPlay…" for the frame rate. Do not
    // derive a key from a member's name.
    const NumberSetting audienceRandomPlayCameraWidth{*this, "audienceRandomStaticCamWidth"};
    const NumberSetting audienceRandomPlayCameraHeight{*this, "audienceRandomStaticCamHeight"};
    const NumberSetting audienceRandomPlayFPS{*this, "audienceRandomPlayCameraFps"};
    const NumberSetting streamAlertStopStreamDuration{*this, "streamObserverAlertStopStreamDuration"};
    const NumberSetting streamAlertDelayStreamDuration{*this, "streamObserverAlertDelayStreamDuration"};
    const NumberSetting dynamicstreamSwitchUpFPSThreshold{*this, "dynamicstreamSwitchUpFpsThreshold"};
    const NumberSetting dynamicstreamSwitchDownFPSThreshold{*this, "dynamicstreamSwitchDownFpsThreshold"};
    const NumberSetting dynamicstreamSwitchUpBufferThreshold{*this, "dynamicstreamSwitchUpBufferThreshold"};
    const NumberSetting dynamicstreamSwitchDownBufferThreshold{*this, "dynamicstreamSwitchDownBufferThreshold"};
    const NumberSetting dynamicstreamSwitchByFPSCountLimit{*this, "dynamicstreamSwitchByFpsCountLimit"};
    const NumberSetting dynamicstreamSwitchByBufferCountLimit{*this, "dynamicstreamSwitchByBufferCountLimit"};
    const FlagSetting useIndividualInductionUrl{*this, "useIndividualInductionUrl"};
    const FlagSetting isInductionUrlHightPriority{*this, "inductionUrlHighPriority"};
    const TextSetting liveEndUrl{*this, "liveEndUrl"};
    const TextSetting helpUrl{*this, "helpUrl"};
    const TextSetting twitterHashTag{*this, "twitterHashTag"};
    // The times stay text, so comparing two of them with < compares characters; parse them before
    // doing any arithmetic.
    const TextSetting seminarStartedAt{*this, "seminarStartedAt"};
    const TextSetting seminarEndedAt{*this, "seminarEndedAt"};
    const TextSetting seminarCurtainedAt{*this, "seminarCurtainedAt"};
    const TextSetting seminarTimeZoneLabel{*this, "seminarTimeZoneLabel"};
    const ListSetting sharingFrameSizeList{*this, "sharingFrameSizeList"};
    const ListSetting sharingBitrateKbpsList{*this, "sharingBitrateKbpsList"};
    const ListSetting sharingFpsList{*this, "sharingFpsList"};
    // Nothing here ties an index to its list; check it against the length of the list before using
    // it.
    const NumberSetting defaultSharingFrameSizeIndex{*this, "defaultSharingFrameSizeIndex"};
    const NumberSetting defaultSharingBitrateKbpsListIndex{*this, "defaultSharingBitrateKbpsListIndex"};
    const NumberSetting defaultSharingFpsListIndex{*this, "defaultSharingFpsListIndex"};

    // Goes further than the base: besides emptying the data and clearing the filled flag it gives
    // up the shared pointer, so getInstance() returns null afterwards.
    void destroy() override;

protected:
    // Reached through the base's fill(). The CDN values set from here live outside the record, so
    // neither destroy() nor forget() clears them; they last until the next login.
    void setData(const Value& data) override;
};

}  // namespace aulivo
