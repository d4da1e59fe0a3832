#include "runtime/http/PictureLoader.h"

#include <QBuffer>
#include <QImageReader>

#include "runtime/object/Error.h"

namespace aulivo {

void PictureLoader::close()
{
    _exchange.abort();
    HttpLoader::close();
    _picture = {};
}

void PictureLoader::accept(const QByteArray& body)
{
    _picture = decode(body);
}

void PictureLoader::decodeAgain()
{
    if (!body().isEmpty())
        _picture = decode(body());
}

QImage PictureLoader::decode(const QByteArray& file)
{
    QBuffer buffer;
    buffer.setData(file);
    QImageReader reader(&buffer);
    // Qt's other formats include some that read further files.
    const bool isKnown = QList<QByteArray>{"jpeg", "png", "gif"}.contains(reader.format());
    if (!isKnown)
        throw Error(QStringLiteral("The answer is no picture"));
    QImage picture = reader.read();
    if (picture.isNull())
        throw Error(QStringLiteral("The picture is damaged: %1").arg(reader.errorString()));
    return picture;
}

}  // namespace aulivo
