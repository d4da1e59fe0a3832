#pragma once

#include <QByteArray>
#include <optional>

namespace aulivo {

/// Puts a web server's answer together from the bytes of one connection. Throws Error on what is no answer.
class HttpAnswerReader {
public:
    struct Answer {
        int status = 0;
        QByteArray body;                  ///< without what was taken of it before
        bool isLast = false;              ///< the server ends the connection behind it
        bool takesProxyPassword = false;  ///< a proxy refuses, but would take a name and password as they are
    };

    void feed(const QByteArray& bytes) { _bytes += bytes; }
    /// None until it is whole. Some servers tell the end of an answer only by ending the connection.
    [[nodiscard]] std::optional<Answer> take(bool hasConnectionEnded);

    // Of one that isn't whole yet, as of the last `take`
    [[nodiscard]] bool hasBegun() const { return _head.has_value(); }
    [[nodiscard]] int status() const { return _head ? _head->answer.status : 0; }
    [[nodiscard]] bool isWellUnderWay() const;  ///< a third is there, as far as anybody can know
    [[nodiscard]] QByteArray takeBegun();       ///< what has come of its body

private:
    struct Head {
        Answer answer;  // without its body
        std::optional<qsizetype> length;
        qsizetype taken = 0;  // of that
        bool isInChunks = false;
    };

    [[nodiscard]] std::optional<Head> readHead();
    [[nodiscard]] bool takeChunks(QByteArray& content);  ///< false: the last one hasn't come yet

    QByteArray _bytes;          // not understood yet
    std::optional<Head> _head;  // of the answer that is on its way
};

}  // namespace aulivo
