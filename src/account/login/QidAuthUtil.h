#pragma once

#include "runtime/http/HttpRequest.h"

/// The requests that the account service answers.
namespace aulivo::QidAuthUtil {

/// The namespace of all elements in its answers.
inline const QString QID_DEFAULT_NAME_SPACE = QStringLiteral("http://www.w3.org/2005/Atom");
inline constexpr double CHECK_TOKEN_DURATION_MSEC = 2 * 60 * 60 * 1000;

[[nodiscard]] HttpRequest requestToken(const QString& password);  ///< logs in with the stored ID
[[nodiscard]] HttpRequest requestContractInfo();
[[nodiscard]] HttpRequest checkToken();  ///< whether the stored token still exists

/// Proves, for this moment only, that the client knows the service's password.
[[nodiscard]] std::pair<QString, QString> getUrlRequestWsseHeader();

}  // namespace aulivo::QidAuthUtil
