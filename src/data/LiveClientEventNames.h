/*
 * Holds the fixed part of each log line as a constant, with no code to assemble it. Three shapes
 * occur: a finished sentence, a text left open at its end for a detail, and a text with numbered
 * fields. Some hold only the code and the tab, so that the detail is the whole text. Blanks,
 * punctuation and spelling are all part of what is sent, so an edit here changes the log and
 * anything that searches it.
 */
#pragma once

#include <QString>

namespace aulivo {

/// The lines that the client writes into the center server's log: a code, a tab and a text, sent letter for letter.
/// The sender fills "{0}" to "{3}" or adds its detail behind.
struct LiveClientEventNames {
    // The blank at the end separates the detail: "timeout" added behind gives "streaming server.
    // timeout".
    static inline const QString ERROR_4_FAILED_CONNECT_ON_STREAMING =
        QStringLiteral("ERROR_4_FAILED_CONNECT_ON_STREAMING\tE232 Failed to connect to streaming server. ");
    static inline const QString ERROR_4_FAILED_CONNECT_ON_WHITEBOARD =
        QStringLiteral("ERROR_4_FAILED_CONNECT_ON_WHITEBOARD\tE242 Failed to connect to whiteboard server. ");
    static inline const QString ERROR_4_FAILED_PROTOCOL_CHECK =
        QStringLiteral("ERROR_5_FAILED_PROTOCOL_CHECK\tE241 Failed to protocol-check to whiteboard server. ");
    // E222 stands in the text for a failed connection and E221 below for a failed protocol check,
    // which keeps the two stages with the relay server apart in the log.
    static inline const QString ERROR_5_FAILED_CONNECT_ON_RELAY =
        QStringLiteral("ERROR_5_FAILED_CONNECT_ON_RELAY\tE222 Failed to connect to relay server. ");
    // Ends without a blank, unlike the line above, so a detail added behind would run into the
    // full stop.
    static inline const QString ERROR_5_FAILED_PROTOCOL_CHECK =
        QStringLiteral("ERROR_5_FAILED_PROTOCOL_CHECK\tE221 Failed to protocol-check to relay server.");
    static inline const QString ERROR_FAILED_KEEP_ALIVE = QStringLiteral("ERROR_FAILED_KEEP_ALIVE\tFailed keep-alive.");
    // E230 marks a connection that was lost, where E232 marks one that could not be made.
    static inline const QString ERROR_4_ILLEGAL_DISCONNECT_FROM_STREAMING =
        QStringLiteral("ERROR_4_ILLEGAL_DISCONNECT_FROM_STREAMING\tE230 Disconnect from streaming server.");
    // A warning, where losing the streaming or relay server is an error: the text itself says that
    // a reconnect follows.
    static inline const QString WARNING_4_ILLEGAL_DISCONNECT_FROM_WHITEBOARD = QStringLiteral(
        "WARNING_4_ILLEGAL_DISCONNECT_FROM_WHITEBOARD\tDisconnect from whiteboard server.(will auto reconnect)");
    static inline const QString ERROR_4_ILLEGAL_DISCONNECT_FROM_RELAY =
        QStringLiteral("ERROR_4_ILLEGAL_DISCONNECT_FROM_RELAY\tE220 : Disconnect from relay server.");
    // The closing " : " is a ready separator, so the sender can add its detail directly behind;
    // other lines below end the same way.
    static inline const QString WARNING_KEEP_ALIVE_RECOVERED =
        QStringLiteral("WARNING_KEEP_ALIVE_RECOVERED\tKeep-Alive was failed, but recover now. : ");
    // The code that is sent has its words in another order than the constant's name, so search the
    // log for WARNING_AKAMAI_FAILED_CONNECT. The blank after "Start" keeps the words apart where
    // the two literals join.
    static inline const QString WARNING_FAILED_CONNECT_TO_AKAMAI = QStringLiteral(
        "WARNING_AKAMAI_FAILED_CONNECT\tCannot connect to akamai edge server on port is same as data server. Start "
        "retrying.");
    static inline const QString WARNING_PING_OUT = QStringLiteral("WARNING_PING_OUT\tAlive monitoring has tripped.");
    static inline const QString WARNING_IOERROR = QStringLiteral("WARNING_IOERROR\tIOError occured.");
    static inline const QString WARNING_ASYNCERROR = QStringLiteral("WARNING_ASYNCERROR\tAsyncError occured.");
    static inline const QString WARNING_CALL_FAILED = QStringLiteral("WARNING_CALL_FAILED\tCall failed. : ");
    static inline const QString WARNING_UNKNOWN_ERROR =
        QStringLiteral("WARNING_UNKNOWN_ERROR\tUnknownError occured. : ");
    static inline const QString ERROR_FAILED_RECONNECT_ON_RELAY =
        QStringLiteral("ERROR_FAILED_RECONNECT_ON_RELAY\tFailed to reconnect to relay server.");
    // "const[sec]" is fixed wording and no field to fill; what varies goes behind the closing " :
    // ".
    static inline const QString WARNING_TIMEOUT_STREAMING_START = QStringLiteral(
        "WARNING_TIMEOUT_STREAMING_START\tNetStream play start took more timeout const[sec]. Start refreshing of "
        "streams. : ");
    static inline const QString WARNING_MATCH_DEPRECATED_EDGE =
        QStringLiteral("WARNING_MATCH_DEPRECATED_EDGE\tThe edge-server switches to the other because of a failure. : ");
    static inline const QString WARNING_SKIRO3_FAILED_SENDING_MESSAGE =
        QStringLiteral("WARNING_SKIRO3_FAILED_SENDING_MESSAGE\tAn error occured on Skiro3 sending message. : ");
    static inline const QString WARNING_SKIRO3_ASYNC_ERROR =
        QStringLiteral("WARNING_SKIRO3_ASYNC_ERROR\tSkiro3 occeured async error.");
    static inline const QString WARNING_SKIRO3_SECURITY_ERROR =
        QStringLiteral("WARNING_SKIRO3_SECURITY_ERROR\tSkiro3 occeured security error.");
    static inline const QString WARNING_SKIRO3_FAILED_CREATE_FRAME =
        QStringLiteral("WARNING_SKIRO3_FAILED_CREATE_FRAME\tSkiro3 failed create frame.");
    static inline const QString WARNING_SKIRO3_FAILED_CREATE_SETTINGS =
        QStringLiteral("WARNING_SKIRO3_FAILED_CREATE_SETTINGS\tSkiro3 failed create settings.");
    // Has no text of its own: without a detail from the sender, the line would be a bare code and
    // a tab.
    static inline const QString SWITCH_UP_MULTIBITRATE = QStringLiteral("SWITCH_UP_MULTIBITRATE\t");
    static inline const QString SWITCH_DOWN_MULTIBITRATE = QStringLiteral("SWITCH_DOWN_MULTIBITRATE\t");
    static inline const QString WARNING_TIMEOUT_RETRIEVING_EDGE_IP =
        QStringLiteral("WARNING_TIMEOUT_RETRIEVING_EDGE_IP\tTimeout retrieving edge ip from QUAZELSeminarRelay. : ");
    static inline const QString WARNING_DELAY_STREAMING = QStringLiteral("WARNING_DELAY_STREAMING\t");
    static inline const QString WARNING_WB_FAILED_LOADING_IMAGE =
        QStringLiteral("WARNING_WB_FAILED_LOADING_IMAGE\tFailed loading a whiteboard image. : ");
    static inline const QString WARNING_WB_VALID_LOADING_IMAGE =
        QStringLiteral("WARNING_WB_VALID_LOADING_IMAGE\tloader.contentLoaderInfo has broken. : ");
    // The text is the same as for WARNING_WB_FAILED_LOADING_IMAGE, so only the code tells a
    // thumbnail from a full image.
    static inline const QString WARNING_WB_FAILED_LOADING_THUMBNAIL_IMAGE =
        QStringLiteral("WARNING_WB_FAILED_LOADING_THUMBNAIL_IMAGE\tFailed loading a whiteboard image. : ");
    // The 3 seconds are wording only. Whoever changes the limit that triggers this line must
    // change the text as well.
    static inline const QString WARNING_TOO_MANY_TIME_WB_LOADING_IMAGE =
        QStringLiteral("WARNING_TOO_MANY_TIME_WB_LOADING_IMAGE\tLoading of a whiteboard image took more 3 seconds : ");
    // The blank after the tab belongs to the line, so splitting at the tab yields a text that
    // begins with a blank.
    static inline const QString WARNING_WB_SERVER_PING_TIMEOUT =
        QStringLiteral("WARNING_WB_SERVER_PING_TIMEOUT\t This client timed out ping to WB server.");
    static inline const QString WARNING_WB_DOCUMENT_CONVERT_ERROR =
        QStringLiteral("WARNING_WB_DOCUMENT_CONVERT_ERROR\t The error code was returned from Document Convert Server.");
    static inline const QString WARNING_WB_DOCUMENT_CONVERT_ERROR_AT_LOCAL =
        QStringLiteral("WARNING_WB_DOCUMENT_CONVERT_ERROR_AT_LOCAL\t");
    // Field 0 is the name and field 1 the size in bytes: "a.pdf" and 2048 give "fileName=a.pdf
    // fileSize(bytes)=2048".
    static inline const QString WB_DOCUMENT_UPLOAD_REQUEST =
        QStringLiteral("WB_DOCUMENT_UPLOAD_REQUEST\tfileName={0} fileSize(bytes)={1}");
    static inline const QString WARNING_DOCUMENT_UPDATE_ERROR = QStringLiteral("WARNING_DOCUMENT_UPDATE_ERROR\t");
    // The text breaks off after "is " so that the volume completes the sentence: 40 gives "current
    // audio volume is 40".
    static inline const QString REMIND_SOUND_VOLUME = QStringLiteral("REMIND_SOUND_VOLUME\tcurrent audio volume is ");
    static inline const QString CLIENT_ANALYZER_OVER_MAX_COUNT = QStringLiteral("CLIENT_ANALYZER_OVER_MAX_COUNT\t");
    static inline const QString LOCAL_SHARED_OBJECT_ERROR = QStringLiteral("LOCAL_SHARED_OBJECT_ERROR\t");
    static inline const QString PREPLAY_DELAY = QStringLiteral("PREPLAY_DELAY\t");
    static inline const QString WARNING_ADJUST_BUFFER_TIME = QStringLiteral("WARNING_ADJUST_BUFFER_TIME\t");
    static inline const QString WARNING_EFO_NO_RESPONSE_FROM_FMS =
        QStringLiteral("WARNING_EFO_NO_RESPONSE_FROM_FMS\tStart refreshing of streams. : ");
    // Tells of a refresh without a change of edge, where WARNING_EFO_NO_RESPONSE_FROM_FMS tells of
    // a refresh for want of an answer.
    static inline const QString DO_NOT_EDGE_FAILOVER_TO_REFRESH = QStringLiteral(
        "DO_NOT_EDGE_FAILOVER_TO_REFRESH\tDid not edge failover because current edge and recommended edge were same. "
        "Start refreshing of streams : ");
    static inline const QString EFO_DID_RECEIVED_NEW_EDGE_IP =
        QStringLiteral("EFO_DID_RECEIVED_NEW_EDGE_IP\t Received recommended IP, try to switch edge.");
    static inline const QString EFO_ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE = QStringLiteral(
        "EFO_ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE\t The Edge Blacklist has cleared, try to switch edge like live "
        "enter. ");
    static inline const QString STREAM_BUFFER_OVER_THRESHOLD = QStringLiteral("STREAM_BUFFER_OVER_THRESHOLD\t");
    // Two fields to fill, for example "type=netStatus code=NetStream.Play.Start"; a field left
    // unfilled would show up as "{0}" or "{1}" in the log.
    static inline const QString COM_STREAM_NET_STATUS_EVENT =
        QStringLiteral("COM_STREAM_NET_STATUS_EVENT\ttype={0} code={1}");
    // The unit is written into the text, so field 1 must be in seconds: 5 gives
    // "delayDispatchTime=5[sec]", and a value in milliseconds would mislead.
    static inline const QString WILL_DISPATCH_START_FORM_ENQUETE =
        QStringLiteral("WILL_DISPATCH_START_FORM_ENQUETE\tselectedKey={0} delayDispatchTime={1}[sec]");
    // Carries the key alone; selectedKey is what links this line to the
    // WILL_DISPATCH_START_FORM_ENQUETE line before it.
    static inline const QString DID_DISPATCH_START_FORM_ENQUETE =
        QStringLiteral("DID_DISPATCH_START_FORM_ENQUETE\tselectedKey={0}");

    // Nobody writes these yet
    static inline const QString WARNING_SKIRO3_NO_RESPONSE_ON_STOPPING =
        QStringLiteral("WARNING_SKIRO3_NO_RESPONSE_ON_STOPPING\tSkiro3 stopping process (swf->exe) is not responding.");
    static inline const QString WARNING_SKIRO3_FAILED_CONNECT =
        QStringLiteral("WARNING_SKIRO3_FAILED_CONNECT\tSkiro3 failed connect.");
    static inline const QString WARNING_FAILED_PUBLISHING_FMLE =
        QStringLiteral("WARNING_FAILED_PUBLISHING_FMLE\tAn error occured on Publishing FMLE. : ");
    static inline const QString WARNING_WB_FAILED_LOADING_PRELOAD_IMAGE =
        QStringLiteral("WARNING_WB_FAILED_LOADING_PRELOAD_IMAGE\tFailed loading a whiteboard image. : ");
    // Differs from WARNING_WB_VALID_LOADING_IMAGE in its code only, so the word PRELOAD is what
    // sets the two cases apart.
    static inline const QString WARNING_WB_VALID_LOADING_PRELOAD_IMAGE =
        QStringLiteral("WARNING_WB_VALID_LOADING_PRELOAD_IMAGE\tloader.contentLoaderInfo has broken. : ");
    static inline const QString WARNING_TOO_MANY_TIME_WB_LOADING_PRELOAD_IMAGE = QStringLiteral(
        "WARNING_TOO_MANY_TIME_WB_LOADING_PRELOAD_IMAGE\tLoading of a whiteboard image took more 3 seconds : ");
    // Takes four fields in this order: 3, 10, 2048 and false give "tryLength=3 totalLength=10
    // loadSizeByte=2048[byte] isTimeOut=false".
    static inline const QString WB_IMAGE_PRELOAD_RESULT =
        QStringLiteral("WB_IMAGE_PRELOAD_RESULT\ttryLength={0} totalLength={1} loadSizeByte={2}[byte] isTimeOut={3}");
    // Same fields as WB_DOCUMENT_UPLOAD_REQUEST, but the code lacks "WB_"; a search for this
    // shorter code finds both lines.
    static inline const QString DOCUMENT_UPLOAD_REQUEST =
        QStringLiteral("DOCUMENT_UPLOAD_REQUEST\tfileName={0} fileSize(bytes)={1}");
};

}  // namespace aulivo
