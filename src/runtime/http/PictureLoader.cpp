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
    QBuffer buffer;
    buffer.setData(body);
    QImageReader reader(&buffer);
    // Qt's other formats include some that read further files.
    const bool isKnown = QList<QByteArray>{"jpeg", "png", "gif"}.contains(reader.format());
    if (!isKnown)
        throw Error(QStringLiteral("The answer is no picture"));
    _picture = reader.read();
    if (_picture.isNull())
        throw Error(QStringLiteral("The picture is damaged: %1").arg(reader.errorString()));
}

}  // namespace aulivo
