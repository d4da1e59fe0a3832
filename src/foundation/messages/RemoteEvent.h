#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something that a server told this client during a live seminar: a call, the answer to one of ours, or a broadcast.
/// Comes from the LiveRemoteEventDispatcher. Behind each type stands its value, where anybody reads it.
class RemoteEvent final : public EventClass<RemoteEvent> {
public:
    using EventClass::EventClass;

    template <class T>
    [[nodiscard]] std::shared_ptr<T> record() const  ///< none when the value is anything else
    {
        return value().toObject<T>();
    }

    // The seminar's life
    static inline const QString END_SEMINAR = u"endSeminar"_s;
    static inline const QString COERCION_EXIT = u"coercionExit"_s;
    static inline const QString REJECTED_BY_MULTI_LOGIN = u"rejectedByMultiLogin"_s;
    static inline const QString UPDATE_ROOM_STATUS = u"onChangeRoomStatus"_s;  ///< LiveRemoteRoomStatusData or nothing
    static inline const QString ACCEPT_ROOM_STATUS = u"getRoomStatus"_s;       ///< never comes: see UPDATE_ROOM_STATUS
    static inline const QString UPDATE_RECORDING_MODE = u"recNotice"_s;        ///< flag
    static inline const QString UPDATE_ELAPSED_TIME = u"setMeetingTime"_s;     ///< number
    static inline const QString UPDATE_AUDIENCE_USERS_LENGTH = u"getAudienceUsersLength"_s;  ///< list, the count first
    /// List: users who came, ids of those who went
    static inline const QString UPDATE_AUDIENCES = u"updateAudiences"_s;
    static inline const QString ACCEPT_MESSAGE = u"onNotice"_s;       ///< MessageData
    static inline const QString UPDATE_FILE_CABINET = u"onUpFile"_s;  ///< {name, file, key}
    static inline const QString DELETE_FILE = u"onDeleteFile"_s;      ///< number: its place in the list
    static inline const QString ACCEPT_PROHIBIT_ENTRY_LIST = u"acceptProhibitEntryList"_s;               ///< text
    static inline const QString ACCEPT_SCENE_NUMBER_FOR_RECORDING = u"acceptSceneNumberForRecording"_s;  ///< list

    // The presenter
    static inline const QString UPDATE_PRESENTER = u"setPresentationChairman"_s;  ///< RemoteUserStatusData or nothing
    static inline const QString REMOVE_PRESENTER = u"removeUser"_s;               ///< pid
    static inline const QString START_PUBLISHING = u"onStartPublishPresenter"_s;
    static inline const QString END_PUBLISHING = u"onEndPublishPresenter"_s;
    static inline const QString PRESENTER_EXCEPTIONAL_LOGOUT = u"exceptionalLogout"_s;
    /// LiveVideoSourceChangePropertyData
    static inline const QString UPDATE_AV_OFF_MODE_OF_PRESENTER = u"updateAwayModeOfPresenter"_s;
    /// LiveVideoSourceChangePropertyData: the camera is off
    static inline const QString UPDATE_AUDIO_SEMINAR_MODE = u"updateVideoOffModeOfPresenter"_s;
    /// LiveVideoSourceChangePropertyData
    static inline const QString UPDATE_AUDIO_OFF_MODE_OF_PRESENTER = u"updateAudioOffModeOfPresenter"_s;
    /// VideoAvatarData
    static inline const QString UPDATE_PRESENTER_AVATAR_DATA = u"changePresenterVideoAvatarStatus"_s;
    /// RemoteUserEventData
    static inline const QString ACCEPT_NOTICE_RECONVERT_PRESENTER_STREAM = u"noticeReconvertPresenterStream"_s;
    /// AlertDisruptionPresenterData
    static inline const QString ACCEPT_ALERT_DISRUPTION_PRESENTER = u"alertDisruptionPresenter"_s;
    /// AlertDisruptionPresenterData
    static inline const QString ACCEPT_WARNING_DISRUPTION_PRESENTER = u"warningDisruptionPresenter"_s;
    /// AlertDisruptionPresenterData
    static inline const QString ACCEPT_RECOVER_DISRUPTION_PRESENTER = u"recoverDisruptionPresenter"_s;

    // Where the presenter's picture comes from
    static inline const QString ACCEPT_VIDEO_SOURCE_LIST = u"acceptVideoSourceList"_s;  ///< LiveVideoSourcesListData
    /// LiveStreamConvertStatusData
    static inline const QString ACCEPT_START_READY_CHANGE_PRESENTER_VIDEO_SOURCE =
        u"noticeStartReadyChangePresenterVideoSource"_s;
    /// LiveStreamConvertStatusData
    static inline const QString ACCEPT_COMPLETE_READY_CHANGE_PRESENTER_VIDEO_SOURCE =
        u"noticeCompleteReadyChangePresenterVideoSource"_s;
    /// LiveChangePresenterVideoSourceOrderData
    static inline const QString ACCEPT_ERROR_READY_CHANGE_PRESENTER_VIDEO_SOURCE =
        u"noticeErrorReadyChangePresenterVideoSource"_s;
    /// LiveRequestChangePresenterVideoSourceData
    static inline const QString ACCEPT_SOMEONE_REQUESTS_TO_BE_PRESENTER = u"acceptSomeoneRequestToBePresenter"_s;
    static inline const QString ACCEPT_REQUEST_TO_BE_PRESENTER = u"acceptRequestToBePresenter"_s;
    static inline const QString CANCEL_TO_BE_PRESENTER = u"cancelToBePresenter"_s;
    /// List
    static inline const QString NOTICE_REJECT_REQUEST_TO_BE_PRESENTER = u"noticeRejectRequestToBePresenter"_s;
    /// List
    static inline const QString SUCCESS_REJECT_REQUEST_TO_BE_PRESENTER = u"successRejectRequestToBePresenter"_s;
    static inline const QString UPDATE_FMLE_ORIGIN = u"setNewFmleOrigin"_s;  ///< {id, length}
    /// FMLESetScreenNameResult
    static inline const QString ACCEPT_RESULT_SET_FMLE_SCREEN_NAME = u"acceptResultSetFmleScreenName"_s;
    /// Text: the encoder's id
    static inline const QString COMPLETE_PUBLISHING_FROM_FMLE = u"successPublishFromFmle"_s;
    static inline const QString FAILED_PUBLISHING_FROM_FMLE = u"failedPublishFromFmle"_s;
    static inline const QString END_PUBLISHING_ON_FMLE = u"endFmlePublishing"_s;
    static inline const QString ADD_HOST = u"addHost"_s;                          ///< RemoteUserStatusData
    static inline const QString REMOVE_HOST = u"removeHost"_s;                    ///< pid
    static inline const QString CALLED_NOT_EXIST_USER = u"calledNotExistUser"_s;  ///< list
    static inline const QString CALLED_MOBILE_USER = u"calledMobileUser"_s;       ///< list

    // The speaker and those who want to speak
    static inline const QString UPDATE_SPEAKER = u"addUser"_s;        ///< RemoteUserStatusData
    static inline const QString READY_SPEAKER = u"readySpeaker"_s;    ///< RemoteUserStatusData
    static inline const QString REMOVE_SPEAKER = u"removeSpeaker"_s;  ///< text
    static inline const QString ASSIGN_TO_BE_SPEAKER =
        u"assignToBeSpeaker"_s;  ///< flag: begins by itself; else the user is asked
    static inline const QString CANCEL_ASSIGNING_TO_SPEAKER = u"cancelAssigningToSpeaker"_s;
    static inline const QString CANCEL_TO_BE_SPEAKER = u"cancelToBeSpeaker"_s;  ///< pid or nothing
    /// List: away, muted
    static inline const QString INVALID_USER_STATUS_TO_BE_SPEAKER = u"invalidUserStatusToBeSpeaker"_s;
    static inline const QString DISAGREED_TO_BE_SPEAKER = u"disagreedStartRemark"_s;         ///< text
    static inline const QString ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER = u"requestRemark"_s;  ///< {pid, …}
    static inline const QString REMOVE_REQUESTING_REMARK = u"removeRequestingRemark"_s;      ///< pid
    static inline const QString CLEAR_REQUEST_TO_BE_SPEAKER_LIST = u"cancelRemark"_s;
    /// LiveAudienceRemarkRequestListData
    static inline const QString ACCEPT_WAITING_USERS_RESULT = u"acceptWaitingUsersResult"_s;
    static inline const QString UPDATE_REQUEST_TO_BE_SPEAKER_USERS_LENGTH = u"getWaitingUsersLength"_s;  ///< number

    // Modes of any participant, and answers to the own user's changes
    static inline const QString UPDATE_AV_OFF_MODE = u"setAway"_s;                  ///< RemoteUserEventData
    static inline const QString UPDATE_MUTE = u"setMute"_s;                         ///< RemoteUserEventData
    static inline const QString UPDATE_VIDEO_OFF_MODE = u"updateVideoOffMode"_s;    ///< RemoteUserEventData
    static inline const QString ACCEPT_CHANGE_AWAY = u"acceptChangeAway"_s;         ///< LiveChangeUserStatusOrderData
    static inline const QString ACCEPT_CHANGE_MIC_MUTE = u"acceptChangeMicMute"_s;  ///< LiveChangeUserStatusOrderData
    /// LiveChangeUserStatusOrderData
    static inline const QString ACCEPT_CHANGE_VIDEO_OFF_MODE = u"acceptChangeVideoOffMode"_s;
    /// LiveAudienceSearchResultData
    static inline const QString ACCEPT_SEARCH_AUDIENCE_RESULT = u"acceptSearchAudienceResult"_s;

    // The audience's cameras, shown at random
    static inline const QString UPDATE_AUDIENCE_FOR_RANDOM = u"getAudienceForRandom"_s;  ///< list of user statuses
    static inline const QString ADD_RANDOM_PLAY = u"addRandomPlay"_s;        ///< list of one RemoteUserStatusData
    static inline const QString REMOVE_RANDOM_PLAY = u"removeRandomPlay"_s;  ///< pid
    static inline const QString STOP_RANDOM_PLAY = u"stopRandomPlay"_s;
    static inline const QString REQUEST_PUBLISH_FOR_RANDOM_PLAY = u"requestPublishForRandomPlay"_s;
    /// Pid or nothing
    static inline const QString REQUEST_UNPUBLISH_FOR_RANDOM_PLAY = u"requestUnpublishForRandomPlay"_s;

    // Chat
    static inline const QString ACCEPT_CHAT_MESSAGE = u"addChatMessage"_s;  ///< RemoteChatMessageCollection
    static inline const QString ACCEPT_PROHIBIT_CHAT_LIST = u"acceptProhibitChatList"_s;  ///< ProhibitChatListData
    static inline const QString UPDATE_PROHIBIT_CHAT_LIST = u"changeProhibitChatList"_s;  ///< ProhibitChatData
    static inline const QString SUCCESS_SEND_TEXT_MESSAGE = u"successSendTextMessage"_s;  ///< flag

    // Polls and questionnaires
    static inline const QString UPDATE_QUICK_ENQUETE_STATUS = u"setOpinionaireStatus"_s;  ///< QuickEnqueteStatusData
    static inline const QString UPDATE_QUICK_ENQUETE_GRAPH_DATA = u"openOpinionData"_s;   ///< QuickEnqueteGraphData
    /// QuickEnqueteOriginalData
    static inline const QString UPDATE_QUICK_ENQUETE_RESULT_DATA = u"updateQuickEnqueteResultData"_s;
    static inline const QString UPDATE_QUICK_ENQUETE_REPLY_LENGTH = u"getOpinionDataLength"_s;  ///< number
    /// Flag: everybody sees the results
    static inline const QString UPDATE_OPEN_QUICK_ENQUETE_STATUS = u"changeOpenOpinionaireStatus"_s;
    static inline const QString START_FORM_ENQUETE = u"noticeStartResearch"_s;  ///< text: its key
    static inline const QString STOP_FORM_ENQUETE = u"noticeStopResearch"_s;    ///< text

    // Videos and desktops that hosts show
    static inline const QString CHANGE_MOVIE_STATUS = u"changeMovieStatus"_s;  ///< list of one status list
    static inline const QString SUCCESS_GET_CURRENT_MOVIE_STATUS = u"successGetCurrentMovieStatus"_s;  ///< status list
    /// List: who have seen it, all
    static inline const QString NOTICE_FINISH_PLAYING_MOVIE = u"noticeFinishPlayingMovie"_s;
    /// DesktopSharingStatusData
    static inline const QString UPDATE_SHARING_ACTIVATION = u"changeActiveSharingClient"_s;

    // Relays
    static inline const QString SUCCESS_CONNECT_RELAY = u"successConnectRelay"_s;  ///< list, the edge's address first
    static inline const QString UPDATE_EDGE_INFO = u"noticeRecommendEdge"_s;       ///< LiveCdnTroubleInfo
    static inline const QString ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE = u"noticeClearDeprecatedEdge"_s;  ///< record

    // The whiteboard
    static inline const QString COMPLETE_CONNECT_TO_WB = u"completeConnectToWB"_s;  ///< {id}: the own user's there
    static inline const QString KEEP_ALIVE_WHITEBOARD_SERVER = u"keepAliveWhiteboardServer"_s;  ///< text
    static inline const QString ACCEPT_ALL_PAGE_DATA = u"acceptAllPageData"_s;                  ///< AllPageData
    static inline const QString ACCEPT_CURRENT_PAGE_DATA = u"acceptCurrentPageData"_s;          ///< PageData
    static inline const QString RENEW_BOOK_DATA = u"receiveBookData"_s;                         ///< AllBookFixData
    static inline const QString CHANGE_ASYNC_PAGE = u"changeAsyncPage"_s;                       ///< record
    static inline const QString CHANGE_PAGE = u"receiveChangePage"_s;                           ///< ChangePageFixData
    static inline const QString ADD_NEW_PAGE = u"receiveCreateNewPage"_s;                       ///< CreatePageFixData
    static inline const QString DELETE_PAGE = u"receiveDeletePage"_s;                           ///< DeletePageFixData
    static inline const QString DELETE_ALL_PAGE = u"receiveDeleteAllPage"_s;                    ///< number
    static inline const QString CLEAR_PAGE = u"receiveClearPage"_s;                             ///< number
    static inline const QString UNDO_PAGE = u"receiveUndo"_s;                                   ///< number
    static inline const QString START_DRAW = u"receiveDrawInit"_s;                              ///< LineInitData
    static inline const QString DRAW_LINE = u"receiveDrawPoint"_s;                              ///< LineDrawsData
    static inline const QString DRAW_SHAPE = u"receiveMaterialData"_s;                          ///< ShapeDrawData
    static inline const QString DRAW_TEXT = u"receiveSetText"_s;                                ///< TextDrawData
    static inline const QString UPDATE_POINTER = u"receiveMouseShow"_s;                         ///< PointerInitData
    static inline const QString MOVE_POINTER = u"receiveMousePoint"_s;                          ///< PointerDrawData
    static inline const QString DRAG = u"receiveMovePoint"_s;                                   ///< DragData
    static inline const QString CHANGE_SCALE = u"receiveScale"_s;                               ///< ScaleData
    static inline const QString PLAY_ANIMATION_FROM_STEP = u"receivePlayFromStep"_s;            ///< number
    /// AnimationPlayFromPositionData
    static inline const QString PLAY_ANIMATION_FROM_POSITION = u"receivePlayFromPosition"_s;
    static inline const QString PAUSE_ANIMATION = u"receivePauseAnimation"_s;
    static inline const QString PAUSE_ANIMATION_AT_POSITION = u"receivePauseAtPosition"_s;       ///< number
    static inline const QString PAUSE_ANIMATION_AT_STEP_END = u"receivePauseAtStepEnd"_s;        ///< number
    static inline const QString UPDATE_DOCUMENT_LOADING_MODE = u"receiveSetImageLoadingFlag"_s;  ///< flag
    static inline const QString SET_IMAGE = u"receiveSetOriginalImage"_s;                        ///< text: its path
    static inline const QString SET_ANIMATION_IMAGE = u"receiveSetSwfImagePath"_s;               ///< text: its path
    static inline const QString COMPLETE_CONVERT_DOCUMENT = u"receiveConvertedDocument"_s;       ///< DocumentUploadData

    // What the dispatcher announces just before the event of the same name, with its value
    static inline const QString WILL_END_SEMINAR = u"willEndSeminar"_s;      ///< without value
    static inline const QString WILL_COERCION_EXIT = u"willCoercionExit"_s;  ///< without value
    static inline const QString WILL_CHANGE_MOVIE_STATUS = u"willChangeMovieStatus"_s;
    static inline const QString WILL_UPDATE_PRESENTER = u"willSetPresentationChairman"_s;
    static inline const QString WILL_UPDATE_SPEAKER = u"willAddUser"_s;
    static inline const QString WILL_UPDATE_AUDIO_SEMINAR_MODE = u"willUpdateVideoOffModeOfPresenter"_s;
    static inline const QString WILL_UPDATE_VIDEO_OFF_MODE = u"willUpdateVideoOffMode"_s;
    static inline const QString WILL_UPDATE_AV_OFF_MODE = u"willSetAway"_s;
    static inline const QString WILL_UPDATE_AV_OFF_MODE_OF_PRESENTER = u"willUpdateAwayModeOfPresenter"_s;
};

}  // namespace aulivo
