#pragma once

#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo::testing {

/// A Wayland desktop of the test's own, which nobody sees. Needs `MachineTime`.
class PlayedWaylandDesktop {
public:
    PlayedWaylandDesktop();

    /// What programs need in their environment to be shown there.
    [[nodiscard]] const QStringList& environment() const { return _environment; }
    /// All that the desktop knows of its windows, as JSON.
    [[nodiscard]] QByteArray windows() const;
    void goToEmptyWorkspace() const;
    void end() { _desktop.interrupt(); }

private:
    [[nodiscard]] QString questions() const { return _folder.filePath("questions"); }
    [[nodiscard]] QByteArray ask(const QStringList& question) const;

    const QTemporaryDir _folder;
    const QStringList _environment;
    Program _desktop;
};

}  // namespace aulivo::testing
