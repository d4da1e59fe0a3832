#pragma once

#include "runtime/http/HttpRequest.h"

/// The requests that the contents portal answers, for the account and contract that are logged in.
namespace aulivo::QidContentsUtil {

inline constexpr int MAX_QID_CONTENTS_LENGTH = 50;
inline const QString QID_TAG_PREFIX = QStringLiteral("CMS,");

/// Contents of one type that are open.
[[nodiscard]] HttpRequest requestOpenList(const QString& type, int results);
/// Those that will open. Only live ones can be started ahead.
[[nodiscard]] HttpRequest requestPreopenList(const QString& type, int results);

/// How a content stands now; if wanted, with its tag, or with an address that shows it once.
[[nodiscard]] HttpRequest requestValidContents(const QString& contentsId, bool needTag, bool needUrl);
[[nodiscard]] HttpRequest requestBrowsedContents(const QString& contentsId);  ///< notes that the user has opened it

}  // namespace aulivo::QidContentsUtil
