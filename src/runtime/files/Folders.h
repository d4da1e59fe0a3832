#pragma once

#include <QString>

/// Where the client's files lie. Tests put folders of their own in place.
namespace aulivo::folders {

[[nodiscard]] QString package();  ///< holds "assets", the files that come with the client
[[nodiscard]] QString storage();  ///< what the client keeps; private to the application and its user

void setPackage(const QString& folder);  ///< empty: the usual one again
void setStorage(const QString& folder);

}  // namespace aulivo::folders
