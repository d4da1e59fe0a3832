#pragma once

#include <QByteArray>

namespace aulivo {

/// How two sides of a connection greet each other, seen from either. Throws Error when the other side speaks another
/// protocol.
class Handshake {
public:
    enum class Side { Client, Server };

    explicit Handshake(Side side) : _side(side) {}

    /// What a client says first; nothing for a server.
    [[nodiscard]] QByteArray begin();
    /// Takes what has come and gives what is to be sent back.
    [[nodiscard]] QByteArray feed(const QByteArray& bytes);
    [[nodiscard]] bool isDone() const { return _stage == Stage::Done; }
    [[nodiscard]] QByteArray takeRest() { return std::exchange(_bytes, {}); }  ///< what came behind the greeting

private:
    enum class Stage { Greeting, Echo, Done };

    Side _side;
    Stage _stage = Stage::Greeting;
    QByteArray _bytes;
};

}  // namespace aulivo
