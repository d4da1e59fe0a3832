/*
 * Makes responses from a file, with a type found by its path, or from an image, encoded as PNG.
 * Both hold the whole body in memory.
 */
#include "service/http/HttpResponse.h"

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <QMimeDatabase>

namespace aulivo::service {

HttpResponse HttpResponse::file(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return error(404, u"No such file"_s);
    return {.body = file.readAll(), .type = QMimeDatabase().mimeTypeForFile(path).name().toUtf8()};
}

HttpResponse HttpResponse::picture(const QImage& image)
{
    QBuffer buffer;
    image.save(&buffer, "png");
    return {.body = buffer.data(), .type = "image/png"};
}

}  // namespace aulivo::service
