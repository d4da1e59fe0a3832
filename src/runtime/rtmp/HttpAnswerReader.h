#pragma once

#include <QByteArray>
#include <optional>

namespace aulivo {

/// Puts a web server's answer together from the bytes of one connection. Throws Error on what is no answer.
class HttpAnswerReader {
public:
    struct Answer {
        int status = 0;
        QByteArray body;
        bool isLast = false;              ///< the server ends the connection behind it
        bool takesProxyPassword = false;  ///< a proxy refuses, but would take a name and password as they are
    };

    void feed(const QByteArray& bytes) { _bytes += bytes; }
    /// None until it is whole. Some servers tell the end of an answer only by ending the connection.
    [[nodiscard]] std::optional<Answer> take(bool hasConnectionEnded);

private:
    struct Head {
        Answer answer;  // without its body
        std::optional<qsizetype> length;
        bool isInChunks = false;
    };

    [[nodiscard]] std::optional<Head> readHead();
    [[nodiscard]] bool takeChunks(QByteArray& content);  ///< false: the last one hasn't come yet

    QByteArray _bytes;          // not understood yet
    std::optional<Head> _head;  // of the answer that is on its way
};

}  // namespace aulivo
