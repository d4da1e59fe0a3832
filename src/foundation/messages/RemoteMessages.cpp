#include "foundation/messages/RemoteMessages.h"

#include "data/ConnectionType.h"
#include "data/LiveAudienceRemarkRequestListData.h"
#include "data/LiveRemoteRoomStatusData.h"
#include "data/MessageData.h"
#include "data/chat/ProhibitChatData.h"
#include "data/chat/ProhibitChatListData.h"
#include "data/chat/RemoteChatMessageCollection.h"
#include "data/polls/QuickEnqueteGraphData.h"
#include "data/polls/QuickEnqueteOriginalData.h"
#include "data/polls/QuickEnqueteStatusData.h"
#include "data/settings/Setting.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "data/users/LiveAudienceSearchResultData.h"
#include "data/users/LiveChangeUserStatusOrderData.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/video/AlertDisruptionPresenterData.h"
#include "data/video/FMLESetScreenNameResult.h"
#include "data/video/LiveChangePresenterVideoSourceOrderData.h"
#include "data/video/LiveRequestChangePresenterVideoSourceData.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "data/video/LiveVideoSourceChangePropertyData.h"
#include "data/video/LiveVideoSourcesListData.h"
#include "data/video/VideoAvatarData.h"
#include "data/whiteboard/AllBookFixData.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/AnimationPlayFromPositionData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/CreatePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "data/whiteboard/DocumentUploadData.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/LineDrawsData.h"
#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/PageData.h"
#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "data/whiteboard/ScaleData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"
#include "net/relay/LiveCdnTroubleInfo.h"

namespace aulivo::remoteMessages {
namespace {

using E = RemoteEvent;

// Readers

template <class Record>
Value record(const Value& data)
{
    const auto record = Record::create(data);
    return record ? Value(record) : Value();
}

Value nothing(const Value& /*data*/)
{
    return {};
}

Value asReceived(const Value& data)
{
    return data;
}

Value recordAsReceived(const Value& data)
{
    return data.isNothing() ? Value::record() : data;
}

Value inList(const Value& data)
{
    return Value::list({data});
}

Value text(const Value& data)
{
    return settings::toText(data);
}

Value optionalText(const Value& data)
{
    return data.isNothing() ? Value() : data.toText();
}

Value number(const Value& data)
{
    return settings::toNumber(data);
}

Value flag(const Value& data)
{
    return data.truth();
}

Value firstAsFlag(const Value& list)
{
    return list[0].truth();
}

Value firstUserInList(const Value& list)
{
    return Value::list({record<RemoteUserStatusData>(list[0])});
}

// What the center server calls
const Message centerCalls[] = {
    {u"alertInvalidUserStatusForRemark"_s, E::INVALID_USER_STATUS_TO_BE_SPEAKER, asReceived},
    {u"allowRemark"_s, E::ASSIGN_TO_BE_SPEAKER, firstAsFlag},
    {u"cancelRemark"_s, E::CANCEL_TO_BE_SPEAKER, optionalText},
    {u"changeActiveSharingClient"_s, E::UPDATE_SHARING_ACTIVATION, record<DesktopSharingStatusData>},
    {u"clearAudienceVideo"_s, E::STOP_RANDOM_PLAY, nothing},
    {u"coercionExit"_s, E::COERCION_EXIT, nothing},
    {u"dissolvedAssignRemark"_s, E::CANCEL_ASSIGNING_TO_SPEAKER, nothing},
    {u"getOriginalData"_s, E::UPDATE_QUICK_ENQUETE_RESULT_DATA, record<QuickEnqueteOriginalData>},
    {u"addRandomPlay"_s, E::ADD_RANDOM_PLAY, firstUserInList},
    {u"onCancelRequestChairman"_s, E::CANCEL_TO_BE_PRESENTER, nothing},
    {u"removeRandomPlay"_s, E::REMOVE_RANDOM_PLAY, text},
    {u"openOpinionData"_s, E::UPDATE_QUICK_ENQUETE_GRAPH_DATA, record<QuickEnqueteGraphData>},
    {u"rejectByDoubleConnection"_s, E::REJECTED_BY_MULTI_LOGIN, nothing},
    {u"removeHost"_s, E::REMOVE_HOST, text},
    {u"requestRemark"_s, E::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, asReceived},
    {u"setMeetingTime"_s, E::UPDATE_ELAPSED_TIME, number},
    {u"setOpinionaireStatus"_s, E::UPDATE_QUICK_ENQUETE_STATUS, record<QuickEnqueteStatusData>},
    {u"startRandomPlayPublishing"_s, E::REQUEST_PUBLISH_FOR_RANDOM_PLAY, nothing},
    {u"stopRandomPlayPublishing"_s, E::REQUEST_UNPUBLISH_FOR_RANDOM_PLAY, optionalText},
    {u"noticeRecommendEdge"_s, E::UPDATE_EDGE_INFO, record<LiveCdnTroubleInfo>},
    {u"receiveConvertedDocument"_s, E::COMPLETE_CONVERT_DOCUMENT, record<DocumentUploadData>},
    {u"addHost"_s, E::ADD_HOST, record<RemoteUserStatusData>},
    {u"removeRequestingRemark"_s, E::REMOVE_REQUESTING_REMARK, text},
    {u"addChatMessage"_s, E::ACCEPT_CHAT_MESSAGE, record<RemoteChatMessageCollection>},
    {u"updateAudiences"_s, E::UPDATE_AUDIENCES, asReceived},
    {u"successPublishFromFmle"_s, E::COMPLETE_PUBLISHING_FROM_FMLE, text},
    {u"failedPublishFromFmle"_s, E::FAILED_PUBLISHING_FROM_FMLE, nothing},
    {u"requestChangePresenterVideoSource"_s, E::ACCEPT_SOMEONE_REQUESTS_TO_BE_PRESENTER,
     record<LiveRequestChangePresenterVideoSourceData>},
    {u"acceptRequestingChangePresenterVideoSource"_s, E::ACCEPT_REQUEST_TO_BE_PRESENTER, nothing},
    {u"calledNotExistUser"_s, E::CALLED_NOT_EXIST_USER, asReceived},
    {u"calledMobileUser"_s, E::CALLED_MOBILE_USER, asReceived},
    {u"noticeRejectRequestToBePresenter"_s, E::NOTICE_REJECT_REQUEST_TO_BE_PRESENTER, asReceived},
    {u"noticeFinishPlayingMovie"_s, E::NOTICE_FINISH_PLAYING_MOVIE, asReceived},
};

// What it answers to our calls
const Message centerResults[] = {
    {u"searchAudienceByUserName"_s, E::ACCEPT_SEARCH_AUDIENCE_RESULT, record<LiveAudienceSearchResultData>},
    {u"getWaitingUsers"_s, E::ACCEPT_WAITING_USERS_RESULT, record<LiveAudienceRemarkRequestListData>},
    {u"getAudienceUsersLength"_s, E::UPDATE_AUDIENCE_USERS_LENGTH, asReceived},
    {u"getWaitingUsersLength"_s, E::UPDATE_REQUEST_TO_BE_SPEAKER_USERS_LENGTH, number},
    {u"getProhibitChatCollection"_s, E::ACCEPT_PROHIBIT_CHAT_LIST, record<ProhibitChatListData>},
    {u"getAudienceForRandom"_s, E::UPDATE_AUDIENCE_FOR_RANDOM, asReceived},
    {u"getRoomStatus"_s, E::UPDATE_ROOM_STATUS, record<LiveRemoteRoomStatusData>},
    {u"requestVideoSources"_s, E::ACCEPT_VIDEO_SOURCE_LIST, record<LiveVideoSourcesListData>},
    {u"sendTextMessage"_s, E::SUCCESS_SEND_TEXT_MESSAGE, flag},
    {u"changeAwayMode"_s, E::ACCEPT_CHANGE_AWAY, record<LiveChangeUserStatusOrderData>},
    {u"changeMuteMode"_s, E::ACCEPT_CHANGE_MIC_MUTE, record<LiveChangeUserStatusOrderData>},
    {u"getSceneNumberForRecording"_s, E::ACCEPT_SCENE_NUMBER_FOR_RECORDING, asReceived},
    {u"setFmleScreenName"_s, E::ACCEPT_RESULT_SET_FMLE_SCREEN_NAME, record<FMLESetScreenNameResult>},
    {u"rejectRequestToBePresenter"_s, E::SUCCESS_REJECT_REQUEST_TO_BE_PRESENTER, asReceived},
    {u"getCurrentMovieStatus"_s, E::SUCCESS_GET_CURRENT_MOVIE_STATUS, asReceived},
    {u"changeVideoOffMode"_s, E::ACCEPT_CHANGE_VIDEO_OFF_MODE, record<LiveChangeUserStatusOrderData>},
};

const Message whiteboardCalls[] = {
    {u"receiveChangeAsynchronousPage"_s, E::CHANGE_ASYNC_PAGE, asReceived},
    {u"onConnectSucsses"_s, E::COMPLETE_CONNECT_TO_WB, asReceived},
    {u"setAllPageData"_s, E::ACCEPT_ALL_PAGE_DATA, record<AllPageData>},
    {u"setCurrentPageData"_s, E::ACCEPT_CURRENT_PAGE_DATA, record<PageData>},
    {u"setPrintPageData"_s, E::ACCEPT_ALL_PAGE_DATA, record<AllPageData>},
    {u"receiveBookData"_s, E::RENEW_BOOK_DATA, record<AllBookFixData>},
};

const Message relayCalls[] = {
    {u"connectResultQuazelSeminarRelay"_s, E::SUCCESS_CONNECT_RELAY, asReceived},
    {u"warningQuazelSeminarRelay"_s, {}, asReceived},
    {u"alertQuazelSeminarRelay"_s, {}, asReceived},
    {u"recoverQuazelSeminarRelay"_s, {}, asReceived},
};

}  // namespace

Messages callsOf(std::uint32_t connection)
{
    switch (connection) {
    case ConnectionType::CENTER: return centerCalls;
    case ConnectionType::WHITEBOARD: return whiteboardCalls;
    case ConnectionType::RELAY: return relayCalls;
    default: return {};
    }
}

Messages resultsOf(std::uint32_t connection)
{
    return connection == ConnectionType::CENTER ? Messages(centerResults) : Messages();
}

const QHash<QString, Reader>& broadcasts()
{
    static const QHash<QString, Reader> readers = {
        {E::ACCEPT_CHAT_MESSAGE, record<RemoteChatMessageCollection>},
        {E::UPDATE_SPEAKER, record<RemoteUserStatusData>},
        {E::READY_SPEAKER, record<RemoteUserStatusData>},
        {E::UPDATE_PRESENTER, record<RemoteUserStatusData>},
        {E::UPDATE_SHARING_ACTIVATION, record<DesktopSharingStatusData>},
        {E::UPDATE_PROHIBIT_CHAT_LIST, record<ProhibitChatData>},
        {E::UPDATE_ROOM_STATUS, record<LiveRemoteRoomStatusData>},
        {E::ACCEPT_MESSAGE, record<MessageData>},
        {E::UPDATE_QUICK_ENQUETE_GRAPH_DATA, record<QuickEnqueteGraphData>},
        {E::UPDATE_QUICK_ENQUETE_STATUS, record<QuickEnqueteStatusData>},
        {E::UPDATE_AV_OFF_MODE, record<RemoteUserEventData>},
        {E::UPDATE_MUTE, record<RemoteUserEventData>},
        {E::UPDATE_VIDEO_OFF_MODE, record<RemoteUserEventData>},
        {E::ACCEPT_NOTICE_RECONVERT_PRESENTER_STREAM, record<RemoteUserEventData>},
        {E::UPDATE_EDGE_INFO, record<LiveCdnTroubleInfo>},
        {E::UPDATE_AV_OFF_MODE_OF_PRESENTER, record<LiveVideoSourceChangePropertyData>},
        {E::UPDATE_AUDIO_SEMINAR_MODE, record<LiveVideoSourceChangePropertyData>},
        {E::UPDATE_AUDIO_OFF_MODE_OF_PRESENTER, record<LiveVideoSourceChangePropertyData>},
        {E::ACCEPT_START_READY_CHANGE_PRESENTER_VIDEO_SOURCE, record<LiveStreamConvertStatusData>},
        {E::ACCEPT_COMPLETE_READY_CHANGE_PRESENTER_VIDEO_SOURCE, record<LiveStreamConvertStatusData>},
        {E::ACCEPT_ERROR_READY_CHANGE_PRESENTER_VIDEO_SOURCE, record<LiveChangePresenterVideoSourceOrderData>},
        {E::ACCEPT_ALERT_DISRUPTION_PRESENTER, record<AlertDisruptionPresenterData>},
        {E::ACCEPT_WARNING_DISRUPTION_PRESENTER, record<AlertDisruptionPresenterData>},
        {E::ACCEPT_RECOVER_DISRUPTION_PRESENTER, record<AlertDisruptionPresenterData>},
        {E::UPDATE_PRESENTER_AVATAR_DATA, record<VideoAvatarData>},
        {E::START_DRAW, record<LineInitData>},
        {E::DRAW_LINE, record<LineDrawsData>},
        {E::DRAW_SHAPE, record<ShapeDrawData>},
        {E::MOVE_POINTER, record<PointerDrawData>},
        {E::UPDATE_POINTER, record<PointerInitData>},
        {E::DRAG, record<DragData>},
        {E::PLAY_ANIMATION_FROM_POSITION, record<AnimationPlayFromPositionData>},
        {E::CHANGE_SCALE, record<ScaleData>},
        {E::DRAW_TEXT, record<TextDrawData>},
        {E::CHANGE_PAGE, record<ChangePageFixData>},
        {E::ADD_NEW_PAGE, record<CreatePageFixData>},
        {E::DELETE_PAGE, record<DeletePageFixData>},
        {E::RENEW_BOOK_DATA, record<AllBookFixData>},
        {E::ACCEPT_PROHIBIT_ENTRY_LIST, text},
        {E::DISAGREED_TO_BE_SPEAKER, text},
        {E::START_FORM_ENQUETE, text},
        {E::STOP_FORM_ENQUETE, text},
        {E::REMOVE_SPEAKER, text},
        {E::REMOVE_PRESENTER, text},
        {E::SET_ANIMATION_IMAGE, text},
        {E::SET_IMAGE, text},
        {E::KEEP_ALIVE_WHITEBOARD_SERVER, text},
        {E::UPDATE_QUICK_ENQUETE_REPLY_LENGTH, number},
        {E::UPDATE_REQUEST_TO_BE_SPEAKER_USERS_LENGTH, number},
        {E::DELETE_FILE, number},
        {E::UPDATE_ELAPSED_TIME, number},
        {E::DELETE_ALL_PAGE, number},
        {E::PAUSE_ANIMATION_AT_POSITION, number},
        {E::PAUSE_ANIMATION_AT_STEP_END, number},
        {E::PLAY_ANIMATION_FROM_STEP, number},
        {E::CLEAR_PAGE, number},
        {E::UNDO_PAGE, number},
        {E::UPDATE_OPEN_QUICK_ENQUETE_STATUS, flag},
        {E::UPDATE_RECORDING_MODE, flag},
        {E::UPDATE_DOCUMENT_LOADING_MODE, flag},
        {E::UPDATE_FMLE_ORIGIN, recordAsReceived},
        {E::ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE, recordAsReceived},
        {E::CHANGE_MOVIE_STATUS, inList},
        {E::CLEAR_REQUEST_TO_BE_SPEAKER_LIST, asReceived},
        {E::END_PUBLISHING_ON_FMLE, asReceived},
        {E::END_SEMINAR, asReceived},
        {E::PRESENTER_EXCEPTIONAL_LOGOUT, asReceived},
        {E::FAILED_PUBLISHING_FROM_FMLE, asReceived},
        {E::END_PUBLISHING, asReceived},
        {E::START_PUBLISHING, asReceived},
        {E::UPDATE_FILE_CABINET, asReceived},
        {E::PAUSE_ANIMATION, asReceived},
    };
    return readers;
}

}  // namespace aulivo::remoteMessages
