#pragma once

#include <QString>

namespace aulivo {

/// One file of a seminar's file cabinet.
struct FileCabinetData {
    QString name;
    QString path;
    QString key;  ///< the file's key on the service
};

}  // namespace aulivo
