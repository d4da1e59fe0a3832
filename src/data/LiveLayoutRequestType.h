#pragma once

namespace aulivo {

/// Layouts that the audience and the presenter may ask for. AUDIENCE_MAIN_CHAT, AUDIENCE_VIDEO_MAX and
/// AUDIENCE_WHITEBOARD_MAX are; nobody asks for the others yet.
struct LiveLayoutRequestType {
    enum Code : int {
        AUDIENCE_MAIN_WHITEBOARD = 0,
        AUDIENCE_MAIN_VIDEO = 1,
        AUDIENCE_MAIN_CHAT = 2,
        AUDIENCE_VIDEO_MAX = 10,
        AUDIENCE_VIDEO_FULL_SCREEN = 11,
        AUDIENCE_WHITEBOARD_MAX = 12,
        AUDIENCE_WHITEBOARD_FULL_SCREEN = 13,
        PRESENTER_MAIN_VIDEO = 1000,
        PRESENTER_MAIN_WHITEBOARD = 1001,
        PRESENTER_MAIN_CHAT = 1002,
        PRESENTER_PRESENTATION = 1003,
        PRESENTER_WHITEBOARD_MAX = 1011,
        PRESENTER_WHITEBOARD_FULL_SCREEN = 1012,
    };
};

}  // namespace aulivo
