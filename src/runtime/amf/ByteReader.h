#pragma once

#include <QByteArray>
#include <QtEndian>

namespace aulivo {

/// Takes big-endian numbers and runs of bytes off a message. Throws Error where the message ends too soon.
class ByteReader {
public:
    explicit ByteReader(QByteArray bytes) : _bytes(std::move(bytes)) {}

    [[nodiscard]] qsizetype position() const { return _position; }
    [[nodiscard]] qsizetype left() const { return _bytes.size() - _position; }

    template <class Number>
    Number number()
    {
        return qFromBigEndian<Number>(take(sizeof(Number)));
    }
    QByteArray bytes(qsizetype count);
    QString text(qsizetype count);
    QString text() { return text(number<std::uint16_t>()); }  ///< behind its length, as names are
    void skip(qsizetype count) { take(count); }
    [[nodiscard]] std::uint8_t peek() const;

    /// To be told of all values made of the message: a few bytes can ask for very many.
    void countValues(qsizetype more);
    void countText(const QString& again);  ///< one that the message refers to
    [[nodiscard]] qsizetype valueCount() const { return _valueCount; }

private:
    const char* take(qsizetype count);

    QByteArray _bytes;
    qsizetype _position = 0;
    qsizetype _valueCount = 0;
};

}  // namespace aulivo
