#pragma once

#include <QByteArray>
#include <QString>

#include "runtime/object/Object.h"

namespace aulivo {

/// A file of the user's, to be sent somewhere. Reading its size or content throws Error when it cannot be read.
class LocalFile final : public Object {
public:
    explicit LocalFile(QString path);

    [[nodiscard]] QString name() const;  ///< without its folder
    [[nodiscard]] qint64 size() const;
    [[nodiscard]] QByteArray content() const;

private:
    QString _path;
};

}  // namespace aulivo
