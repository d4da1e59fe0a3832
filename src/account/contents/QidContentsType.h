#pragma once

#include <QString>

/// The portal's words for contents.
namespace aulivo::QidContentsType {

inline const QString STATUS_PRE = QStringLiteral("pre");           ///< before its period
inline const QString STATUS_PRE_OPEN = QStringLiteral("preOpen");  ///< too, but it may be started already
inline const QString STATUS_OPEN = QStringLiteral("open");
inline const QString STATUS_END = QStringLiteral("end");

// Seminars are shown by this client, VS contents by the browser
inline const QString TYPE_LIVE = QStringLiteral("seminar");
inline const QString TYPE_ONDEMAND = QStringLiteral("ondemandSeminar");
inline const QString TYPE_VS_LIVE = QStringLiteral("seminarVS");
inline const QString TYPE_VS_ONDEMAND = QStringLiteral("ondemandSeminarVS");

[[nodiscard]] inline bool getIsOpen(const QString& status)
{
    return status == STATUS_PRE_OPEN || status == STATUS_OPEN;
}
[[nodiscard]] inline bool getIsLive(const QString& type)
{
    return type == TYPE_LIVE || type == TYPE_VS_LIVE;
}
[[nodiscard]] inline bool getIsSeminar(const QString& type)
{
    return type == TYPE_LIVE || type == TYPE_ONDEMAND;
}

}  // namespace aulivo::QidContentsType
