/*
 * Holds the labels, flag words and units of the staff's panel as shared constants, with no logic
 * of its own. As static inline members they can stand in a header that many sources include and
 * still be one object each in the whole program. QStringLiteral lays their characters down at
 * compile time, so making them needs no heap memory. None passes through tr(), so a loaded
 * translation leaves them as they are.
 */
#pragma once

#include <QString>

namespace aulivo {

/// The words of the staff's panel. They are the same in every language.
struct QstaffPrefixUtil {
    // The session
    static inline const QString INFO_SEM_ID = QStringLiteral("Seminar ID");
    static inline const QString INFO_OND_ID = QStringLiteral("Ondemand ID");
    static inline const QString INFO_PUBLIC_KEY = QStringLiteral("Public Key");
    static inline const QString INFO_CENTER_SERVER = QStringLiteral("Center Server");
    static inline const QString INFO_WB_SERVER = QStringLiteral("Whiteboard Server");
    static inline const QString INFO_CDN_SERVER = QStringLiteral("CDN Server");
    static inline const QString INFO_CDN_IP = QStringLiteral("CDN Edge IP");
    static inline const QString INFO_MOVIE_SERVER = QStringLiteral("Movie Server");
    static inline const QString INFO_UID = QStringLiteral("User Name");

    // Modes
    static inline const QString MODE_OBSERVER = QStringLiteral("Observer Mode");
    static inline const QString MODE_H264 = QStringLiteral("H.264 Mode");
    static inline const QString MODE_FMLE = QStringLiteral("FMLE Mode");
    static inline const QString MODE_NON_CDN = QStringLiteral("Non CDN Mode");
    // The two words stand apart from the names of the modes, so one pair can serve them all.
    static inline const QString FLAG_ON = QStringLiteral("ON");
    static inline const QString FLAG_OFF = QStringLiteral("OFF");

    // A stream
    static inline const QString NS_NOT = QStringLiteral("Not Streaming");
    static inline const QString NS_MAX_BW = QStringLiteral("Max Bandwidth");
    static inline const QString NS_SELECTED_BITRATE = QStringLiteral("Selected Bitrate");
    static inline const QString NS_RESOLUTION = QStringLiteral("Resolution");
    static inline const QString NS_TIME_STAMP = QStringLiteral("Time Stamp");
    // The label itself announces two figures with a slash between them, length first, so the text
    // put behind it has to keep that order.
    static inline const QString NS_SUSPEND = QStringLiteral("SuspendTime(length/time)");
    static inline const QString NS_BUFFER = QStringLiteral("Buffer Length(length/time)");
    static inline const QString AUDIO_BITRATE = QStringLiteral("Audio Bitrate");
    static inline const QString VIDEO_BITRATE = QStringLiteral("Video Bitrate");
    static inline const QString VIDEO_FPS = QStringLiteral("Current FPS");
    static inline const QString VIDEO_DROP_FRAME = QStringLiteral("Dropped Frame");

    // Units
    static inline const QString UNIT_MB = QStringLiteral("MB");
    static inline const QString UNIT_SEC = QStringLiteral("sec");
    static inline const QString UNIT_KBPS = QStringLiteral("kbps");
    static inline const QString UNIT_PIXEL = QStringLiteral("p");
};

}  // namespace aulivo
