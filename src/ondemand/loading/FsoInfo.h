#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One file of a recording's data.
struct FsoInfo {
    enum Type : int { VIDEO = 1, SCENE = 2, WB = 3, PAGE = 4, CHAT = 5 };

    int type;
    QString path;  ///< on the server; empty: the recording has no such file

    /// All files of the present recording, in the order in which they must be taken in.
    [[nodiscard]] static std::vector<FsoInfo> all();

    /// Where the server keeps a file: its name without what stands before the first "/".
    [[nodiscard]] static QString makePath(const QString& name) { return name.section(u'/', 1); }
};

}  // namespace aulivo
