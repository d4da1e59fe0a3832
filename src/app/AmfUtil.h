#pragma once

#include <QString>

/// The server that the client asks while no invocation names one, and the gateways of a server.
namespace aulivo::AmfUtil {

inline const QString AMF_PATH_LIVE = QStringLiteral("/amf/live");
inline const QString AMF_PATH_CHECKER = QStringLiteral("/checker/amf/checkinfo");

/// What the user entered last, else the server whose gateway answered last, else the service's own.
[[nodiscard]] QString lastInputAMFUrl();
void setLastInputAMFUrl(const QString& url);  ///< blanks around it count for nothing

void registURL(const QString& url);  ///< its gateway has answered

[[nodiscard]] QString addLiveAmfPath(const QString& domain);
[[nodiscard]] QString addCheckerAmfPath(const QString& domain);

}  // namespace aulivo::AmfUtil
