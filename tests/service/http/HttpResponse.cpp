#include "service/http/HttpResponse.h"

#include <QFile>
#include <QMimeDatabase>

namespace aulivo::service {

HttpResponse HttpResponse::file(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return error(404, u"No such file"_s);
    return {.body = file.readAll(), .type = QMimeDatabase().mimeTypeForFile(path).name().toUtf8()};
}

}  // namespace aulivo::service
