#pragma once

#include <QByteArray>

namespace aulivo {

/// How the two sides of a connection greet each other: each says something and repeats what the other says. Throws
/// Error when the other side speaks another protocol.
class Handshake {
public:
    [[nodiscard]] static QByteArray greeting();  ///< to be sent first
    /// Takes what has come and gives what is to be sent back.
    [[nodiscard]] QByteArray feed(const QByteArray& bytes);
    [[nodiscard]] bool isDone() const { return _stage == Stage::Done; }
    [[nodiscard]] QByteArray takeRest() { return std::exchange(_bytes, {}); }  ///< what came behind the greeting

private:
    enum class Stage { Greeting, Echo, Done };

    Stage _stage = Stage::Greeting;
    QByteArray _bytes;
};

}  // namespace aulivo
