#pragma once

namespace aulivo {

/// What happened in a recording: the first item of each recorded event.
struct RecordEventConst {
    enum Code : int {
        // The video file
        ADD_USER = 101,  ///< the presenter's stream starts
        REMOVE_USER = 102,
        ADD_AUDIENCE = 103,  ///< a speaker's stream starts
        REMOVE_AUDIENCE = 104,
        AV_OFF = 105,
        AUDIO_OFF = 106,
        NOTICE_SHARING_CLIENTS = 107,
        CHANGE_ASSIGNED_INTERFACE = 108,  ///< nothing that a player could show
        CHANGE_MOVIE_STATUS = 109,
        VIDEO_OFF = 110,
        CHANGE_USER_AVATAR = 111,

        SEND_CHAT = 201,    ///< in chat files
        CHANGE_PAGE = 301,  ///< in the whiteboard file

        // The file of a page
        CLEAR_PAGE = 401,
        UNDO = 402,
        SET_SCALE = 501,
        SET_DRAG_POINT = 502,
        ADD_INIT_POINT = 503,  ///< a pen line begins
        ADD_POINT = 504,
        FIX_DRAW = 505,  ///< and ends
        SEND_MOUSE_SHOW = 506,
        SEND_MOUSE_POINT = 507,
        SET_TEXT = 508,
        SET_MATERIAL = 509,  ///< a shape
        PLAY_SWF_PRESENTATION_FROM_STEP = 601,
        PAUSE_SWF_PRESENTATION_AT_STEP = 602,
        PAUSE_SWF_PRESENTATION_AT_POSITION = 603,
        PLAY_SWF_PRESENTATION_FROM_POSITION = 604,
        CHANGE_SWF_PRESENTATION_STATUS = 605,
    };
};

}  // namespace aulivo
