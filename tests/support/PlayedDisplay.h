#pragma once

#include <QRgb>
#include <QSize>
#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo::testing {

/// An X server of the test's own, which nobody sees. Needs `MachineTime`.
class PlayedDisplay {
public:
    explicit PlayedDisplay(QSize size = {1280, 1024});

    [[nodiscard]] const QString& name() const { return _name; }
    [[nodiscard]] std::vector<QRgb> pixels() const;
    void end() { _server.interrupt(); }
    void hang();  ///< from now on

private:
    const QSize _size;
    const QTemporaryDir _folder;
    Program _server;
    QString _name;
};

}  // namespace aulivo::testing
