#pragma once

#include <QString>

namespace aulivo {

/// A document whose pages are on the whiteboard.
struct BookFixData {
    int id = 0;
    QString name;
};

}  // namespace aulivo
