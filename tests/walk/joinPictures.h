#pragma once

#include <QString>

namespace aulivo::testing {

/// A folder has one folder of pictures for each window and language. Writes one sheet for each state, with all of them.
void joinPictures(const QString& folder);

}  // namespace aulivo::testing
