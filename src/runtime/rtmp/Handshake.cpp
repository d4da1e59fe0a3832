#include "runtime/rtmp/Handshake.h"

#include <QRandomGenerator>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

constexpr char protocolVersion = 3;
constexpr qsizetype blockSize = 1536;

}  // namespace

/// Time and version, both zero, and noise: its plain form.
QByteArray Handshake::greeting()
{
    QByteArray block(blockSize, '\0');
    QRandomGenerator::global()->fillRange(reinterpret_cast<quint32*>(block.data() + 8), (blockSize - 8) / 4);
    return protocolVersion + block;
}

QByteArray Handshake::feed(const QByteArray& bytes)
{
    _bytes += bytes;
    QByteArray answer;
    if (_stage == Stage::Greeting) {
        if (!_bytes.isEmpty() && _bytes[0] != protocolVersion)
            throw Error(QStringLiteral("The other side does not speak RTMP"));
        if (_bytes.size() < 1 + blockSize)
            return {};
        answer = _bytes.mid(1, blockSize);
        _bytes.remove(0, 1 + blockSize);
        _stage = Stage::Echo;
    }
    if (_stage == Stage::Echo && _bytes.size() >= blockSize) {
        _bytes.remove(0, blockSize);  // servers echo freely: what they say is of no use
        _stage = Stage::Done;
    }
    return answer;
}

}  // namespace aulivo
