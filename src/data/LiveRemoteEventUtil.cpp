#include "data/LiveRemoteEventUtil.h"

#include <QHash>

#include <algorithm>

#include "runtime/object/Error.h"

namespace aulivo::LiveRemoteEventUtil {
namespace {

const QHash<QString, DelayClass>& eventTypeDefinition()
{
    static const QHash<QString, DelayClass> definition = {
        {"acceptAllPageData", TYPE_NON_DELAY},
        {"acceptChangeAway", TYPE_NON_DELAY},
        {"acceptChangeMicMute", TYPE_NON_DELAY},
        {"acceptChangeVideoOffMode", TYPE_NON_DELAY},
        {"acceptCurrentPageData", TYPE_NON_DELAY},
        {"acceptProhibitChatList", TYPE_NON_DELAY},
        {"acceptProhibitEntryList", TYPE_NON_DELAY},
        {"acceptRequestToBePresenter", TYPE_NON_DELAY},
        {"acceptResultSetFmleScreenName", TYPE_NON_DELAY},
        {"acceptSceneNumberForRecording", TYPE_NON_DELAY},
        {"acceptSearchAudienceResult", TYPE_NON_DELAY},
        {"acceptSomeoneRequestToBePresenter", TYPE_NON_DELAY},
        {"acceptVideoSourceList", TYPE_NON_DELAY},
        {"acceptWaitingUsersResult", TYPE_NON_DELAY},
        {"addChatMessage", TYPE_NON_DELAY},
        {"addHost", TYPE_NON_DELAY},
        {"addRandomPlay", TYPE_NON_DELAY},
        {"addUser", TYPE_ARGUMENT_OPT_DELAY},
        {"alertDisruptionPresenter", TYPE_NON_DELAY},
        {"assignToBeSpeaker", TYPE_DELAY_ADJUST_PRESENTER},
        {"calledMobileUser", TYPE_NON_DELAY},
        {"calledNotExistUser", TYPE_NON_DELAY},
        {"cancelAssigningToSpeaker", TYPE_NON_DELAY},
        {"cancelRemark", TYPE_NON_DELAY},
        {"cancelToBePresenter", TYPE_NON_DELAY},
        {"cancelToBeSpeaker", TYPE_NON_DELAY},
        {"changeActiveSharingClient", TYPE_NON_DELAY},
        {"changeAsyncPage", TYPE_NON_DELAY},
        {"changeMovieStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"changeOpenOpinionaireStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"changePresenterVideoAvatarStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"changeProhibitChatList", TYPE_NON_DELAY},
        {"coercionExit", TYPE_NON_DELAY},
        {"completeConnectToWB", TYPE_NON_DELAY},
        {"disagreedStartRemark", TYPE_NON_DELAY},
        {"endFmlePublishing", TYPE_NON_DELAY},
        {"endSeminar", TYPE_DELAY_ADJUST_PRESENTER},
        {"exceptionalLogout", TYPE_NON_DELAY},
        {"failedPublishFromFmle", TYPE_NON_DELAY},
        {"getAudienceForRandom", TYPE_NON_DELAY},
        {"getAudienceUsersLength", TYPE_NON_DELAY},
        {"getOpinionDataLength", TYPE_DELAY_ADJUST_PRESENTER},
        {"getRoomStatus", TYPE_NON_DELAY},
        {"getWaitingUsersLength", TYPE_NON_DELAY},
        {"invalidUserStatusToBeSpeaker", TYPE_NON_DELAY},
        {"keepAliveWhiteboardServer", TYPE_NON_DELAY},
        {"noticeClearDeprecatedEdge", TYPE_NON_DELAY},
        {"noticeCompleteReadyChangePresenterVideoSource", TYPE_NON_DELAY},
        {"noticeErrorReadyChangePresenterVideoSource", TYPE_NON_DELAY},
        {"noticeFinishPlayingMovie", TYPE_NON_DELAY},
        {"noticeRecommendEdge", TYPE_NON_DELAY},
        {"noticeReconvertPresenterStream", TYPE_NON_DELAY},
        {"noticeRejectRequestToBePresenter", TYPE_NON_DELAY},
        {"noticeStartReadyChangePresenterVideoSource", TYPE_NON_DELAY},
        {"noticeStartResearch", TYPE_DELAY_ADJUST_PRESENTER},
        {"noticeStopResearch", TYPE_DELAY_ADJUST_PRESENTER},
        {"onChangeRoomStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"onDeleteFile", TYPE_DELAY_ADJUST_PRESENTER},
        {"onEndPublishPresenter", TYPE_NON_DELAY},
        {"onNotice", TYPE_DELAY_ADJUST_PRESENTER},
        {"onStartPublishPresenter", TYPE_NON_DELAY},
        {"onUpFile", TYPE_DELAY_ADJUST_PRESENTER},
        {"openOpinionData", TYPE_DELAY_ADJUST_PRESENTER},
        {"readySpeaker", TYPE_NON_DELAY},
        {"recNotice", TYPE_NON_DELAY},
        {"receiveBookData", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveChangePage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveClearPage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveConvertedDocument", TYPE_NON_DELAY},
        {"receiveCreateNewPage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveDeleteAllPage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveDeletePage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveDrawInit", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveDrawPoint", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveMaterialData", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveMousePoint", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveMouseShow", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveMovePoint", TYPE_DELAY_ADJUST_PRESENTER},
        {"receivePauseAnimation", TYPE_DELAY_ADJUST_PRESENTER},
        {"receivePauseAtPosition", TYPE_DELAY_ADJUST_PRESENTER},
        {"receivePauseAtStepEnd", TYPE_DELAY_ADJUST_PRESENTER},
        {"receivePlayFromPosition", TYPE_DELAY_ADJUST_PRESENTER},
        {"receivePlayFromStep", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveScale", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveSetImageLoadingFlag", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveSetOriginalImage", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveSetSwfImagePath", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveSetText", TYPE_DELAY_ADJUST_PRESENTER},
        {"receiveUndo", TYPE_DELAY_ADJUST_PRESENTER},
        {"recoverDisruptionPresenter", TYPE_NON_DELAY},
        {"rejectedByMultiLogin", TYPE_NON_DELAY},
        {"removeHost", TYPE_NON_DELAY},
        {"removeRandomPlay", TYPE_NON_DELAY},
        {"removeRequestingRemark", TYPE_NON_DELAY},
        {"removeSpeaker", TYPE_DELAY_ADJUST_PRESENTER},
        {"removeUser", TYPE_DELAY_ADJUST_PRESENTER},
        {"requestPublishForRandomPlay", TYPE_NON_DELAY},
        {"requestRemark", TYPE_NON_DELAY},
        {"requestUnpublishForRandomPlay", TYPE_NON_DELAY},
        {"setAway", TYPE_DELAY_ADJUST_FLEXIBLE},
        {"setMeetingTime", TYPE_NON_DELAY},
        {"setMute", TYPE_DELAY_ADJUST_FLEXIBLE},
        {"setNewFmleOrigin", TYPE_NON_DELAY},
        {"setOpinionaireStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"setPresentationChairman", TYPE_DELAY_ADJUST_PRESENTER},
        {"stopRandomPlay", TYPE_NON_DELAY},
        {"successConnectRelay", TYPE_NON_DELAY},
        {"successGetCurrentMovieStatus", TYPE_DELAY_ADJUST_PRESENTER},
        {"successPublishFromFmle", TYPE_NON_DELAY},
        {"successRejectRequestToBePresenter", TYPE_NON_DELAY},
        {"successSendTextMessage", TYPE_NON_DELAY},
        {"updateAudiences", TYPE_NON_DELAY},
        {"updateAudioOffModeOfPresenter", TYPE_DELAY_ADJUST_PRESENTER},
        {"updateAwayModeOfPresenter", TYPE_DELAY_ADJUST_PRESENTER},
        {"updateQuickEnqueteResultData", TYPE_NON_DELAY},
        {"updateVideoOffMode", TYPE_DELAY_ADJUST_FLEXIBLE},
        {"updateVideoOffModeOfPresenter", TYPE_DELAY_ADJUST_PRESENTER},
        {"warningDisruptionPresenter", TYPE_NON_DELAY},
        {"willAddUser", TYPE_NON_DELAY},
        {"willChangeMovieStatus", TYPE_NON_DELAY},
        {"willCoercionExit", TYPE_NON_DELAY},
        {"willEndSeminar", TYPE_DELAY_ADJUST_PRESENTER},
        {"willSetAway", TYPE_NON_DELAY},
        {"willSetPresentationChairman", TYPE_NON_DELAY},
        {"willUpdateAwayModeOfPresenter", TYPE_NON_DELAY},
        {"willUpdateVideoOffMode", TYPE_NON_DELAY},
        {"willUpdateVideoOffModeOfPresenter", TYPE_NON_DELAY},
    };
    return definition;
}

/// Something in the room, and all events that change it for the audience.
struct Thing {
    QStringList events;
    bool belongsToAUser = false;
};

const std::vector<Thing>& things()
{
    static const std::vector<Thing> things = {
        // What lies in front of the room
        {{"onChangeRoomStatus", "changeMovieStatus", "successGetCurrentMovieStatus", "changeActiveSharingClient",
          "assignToBeSpeaker"}},
        // The presenter, the next one, and what of the present one is off
        {{"setPresentationChairman", "removeUser", "exceptionalLogout", "endFmlePublishing"}},
        {{"setPresentationChairman", "noticeCompleteReadyChangePresenterVideoSource"}},
        {{"setPresentationChairman", "onChangeRoomStatus", "updateAwayModeOfPresenter", "updateVideoOffModeOfPresenter",
          "updateAudioOffModeOfPresenter"}},
        {{"onChangeRoomStatus", "changePresenterVideoAvatarStatus"}},
        {{"onChangeRoomStatus", "noticeReconvertPresenterStream"}},
        {{"onChangeRoomStatus", "setNewFmleOrigin"}},
        // The speaker and the next one
        {{"addUser", "removeSpeaker"}},
        {{"addUser", "readySpeaker"}},
        // What is off of anybody
        {{"addUser", "setPresentationChairman", "setAway", "setMute", "updateVideoOffMode", "willSetAway",
          "willUpdateVideoOffMode", "updateAwayModeOfPresenter", "updateVideoOffModeOfPresenter",
          "updateAudioOffModeOfPresenter", "willUpdateAwayModeOfPresenter", "willUpdateVideoOffModeOfPresenter"},
         true},
        // Recording, polls, questionnaires, files
        {{"onChangeRoomStatus", "recNotice"}},
        {{"setOpinionaireStatus", "openOpinionData", "getOpinionDataLength", "changeOpenOpinionaireStatus"}},
        {{"onChangeRoomStatus", "changeOpenOpinionaireStatus"}},
        {{"onChangeRoomStatus", "noticeStartResearch", "noticeStopResearch"}},
        {{"onUpFile", "onDeleteFile"}},
        // The whiteboard
        {{"completeConnectToWB",
          "acceptAllPageData",
          "acceptCurrentPageData",
          "receiveBookData",
          "receiveChangePage",
          "receiveClearPage",
          "receiveCreateNewPage",
          "receiveDeleteAllPage",
          "receiveDeletePage",
          "receiveDrawInit",
          "receiveDrawPoint",
          "receiveMaterialData",
          "receiveMousePoint",
          "receiveMouseShow",
          "receiveMovePoint",
          "receivePauseAnimation",
          "receivePauseAtPosition",
          "receivePauseAtStepEnd",
          "receivePlayFromPosition",
          "receivePlayFromStep",
          "receiveScale",
          "receiveSetImageLoadingFlag",
          "receiveSetOriginalImage",
          "receiveSetSwfImagePath",
          "receiveSetText",
          "receiveUndo"}},
    };
    return things;
}

}  // namespace

DelayClass delayClassOf(const QString& remoteEventType)
{
    const auto found = eventTypeDefinition().constFind(remoteEventType);
    if (found == eventTypeDefinition().cend())
        throw Error(
            u"Could you define whether consideration of LatencyControl is required to LiveRemoteEventUtil? event name = "_s +
            remoteEventType);
    return *found;
}

bool tellOfTheSame(const QString& type, const QString& otherType, bool isSameUser)
{
    return std::ranges::any_of(things(), [&](const Thing& thing) {
        return (isSameUser || !thing.belongsToAUser) && thing.events.contains(type) && thing.events.contains(otherType);
    });
}

}  // namespace aulivo::LiveRemoteEventUtil
