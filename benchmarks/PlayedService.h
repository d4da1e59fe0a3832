#pragma once

#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo {

/// The stand-in for the service, in a process of its own.
class PlayedService {
public:
    explicit PlayedService(const QString& script = "Anna presents");

    QString gateway;
    QString invocation;  ///< that opens the seminar
    QString server;      ///< a stream's name follows
    QString presenter;

    /// Until the presenter's next key frame has just passed: who joins then waits longest for a picture.
    [[nodiscard]] bool awaitKeyFrame() const;

private:
    QTemporaryDir _folder;
    std::unique_ptr<testing::Program> _program;
};

}  // namespace aulivo
