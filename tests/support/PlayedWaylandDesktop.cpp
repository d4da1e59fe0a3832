#include "support/PlayedWaylandDesktop.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <QFile>

#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

/// It refuses to run as root.
QStringList asOrdinaryUser()
{
    return geteuid() == 0 ? QStringList{"setpriv", "--reuid=65534", "--regid=65534", "--clear-groups"} : QStringList();
}

/// Which others may enter, too.
QString opened(const QString& folder)
{
    EXPECT_TRUE(QFile::setPermissions(folder, QFile::Permissions(0x7777)));
    return folder;
}

}  // namespace

// Its programs keep the test's own runtime folder. One that others may enter is none to Qt, and they would meet the
// programs of other tests in its place.
PlayedWaylandDesktop::PlayedWaylandDesktop()
    : _environment{"-u", "DISPLAY", "WAYLAND_DISPLAY=" + _folder.filePath("wayland-1")},
      _desktop("env", _environment +
                          QStringList{"XDG_RUNTIME_DIR=" + opened(_folder.path()), "SWAYSOCK=" + questions(),
                                      "WLR_BACKENDS=headless", "WLR_LIBINPUT_NO_DEVICES=1", "WLR_RENDERER=pixman"} +
                          asOrdinaryUser() + QStringList{"sway", "--config", "/dev/null"})
{
    EXPECT_TRUE(waitFor([&] { return !windows().isEmpty() || !_desktop.isRunning(); }));
    EXPECT_TRUE(_desktop.isRunning()) << _desktop.output().toStdString();
}

QByteArray PlayedWaylandDesktop::windows() const
{
    return ask({"--type", "get_tree"});
}

void PlayedWaylandDesktop::goToEmptyWorkspace() const
{
    EXPECT_TRUE(ask({"workspace", "empty"}).contains("true"));
}

QByteArray PlayedWaylandDesktop::ask(const QStringList& question) const
{
    Program program("swaymsg", QStringList{"--socket", questions(), "--raw"} + question);
    return program.succeeds() ? program.output() : QByteArray();
}

}  // namespace aulivo::testing
