#include "runtime/platform/Browser.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDesktopServices>
#include <QFile>
#include <QTemporaryDir>
#include <QTextBrowser>

#include "support/MachineTime.h"
#include "support/PlayedWaylandDesktop.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// Finds this script before the desktop's program of the same name.
class PlayedCommand {
public:
    PlayedCommand(const QString& name, const QByteArray& script) : _path(qgetenv("PATH"))
    {
        QFile command(_folder.filePath(name));
        EXPECT_TRUE(command.open(QFile::WriteOnly));
        command.write("#!/bin/sh\n" + script + "\n");
        command.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", _folder.path().toUtf8() + ':' + _path);
    }
    ~PlayedCommand() { qputenv("PATH", _path); }

private:
    QTemporaryDir _folder;
    QByteArray _path;
};

/// A desktop that names this program for every address.
class Desktop {
public:
    explicit Desktop(const QByteArray& program) : _answer("xdg-mime", "echo " + program)
    {
        QDesktopServices::setUrlHandler("mailto", &mail, "setSource");
    }
    ~Desktop() { QDesktopServices::unsetUrlHandler("mailto"); }

    QTextBrowser mail;  // takes what the desktop is given

private:
    PlayedCommand _answer;
};

TEST(Browser, tellsWhenTheDesktopKnowsNoProgram)
{
    {
        const Desktop desktop("mail.desktop");
        EXPECT_TRUE(browser::open("mailto:?body=a", {"mailto"}));
        EXPECT_EQ(desktop.mail.source(), QUrl("mailto:?body=a"));
    }
    const Desktop bare("");
    EXPECT_FALSE(browser::open("mailto:?body=a", {"mailto"}));
}

/// The part of the client, played by a process of its own: this one has no window on that desktop.
TEST(Browser, DISABLED_opensAPageFromAWindow)
{
    const testing::MachineTime time;
    QWidget window;
    window.show();
    ASSERT_TRUE(testing::waitFor([&] { return QApplication::activeWindow() == &window; }));
    EXPECT_TRUE(browser::open("https://example.com/"));
    (void)testing::waitFor([] { return false; });  // newer versions of Qt ask the desktop first
}

TEST(Browser, mayComeToTheFrontOfAWaylandDesktop)
{
    const testing::MachineTime time;
    const testing::PlayedWaylandDesktop desktop;
    const QTemporaryDir folder;
    QFile leave(folder.filePath("leave"));
    const PlayedCommand opener("xdg-open", "echo $XDG_ACTIVATION_TOKEN > " + leave.fileName().toUtf8());
    testing::Program client(
        "env",
        desktop.environment() + QStringList{"QT_QPA_PLATFORM=wayland", "ASAN_OPTIONS=detect_leaks=0",
                                            QCoreApplication::applicationFilePath(), "--gtest_also_run_disabled_tests",
                                            "--gtest_filter=Browser.DISABLED_opensAPageFromAWindow"});
    EXPECT_TRUE(testing::waitFor([&] { return leave.size() > 0 || !client.isRunning(); }));
    EXPECT_TRUE(client.isRunning()) << client.output().toStdString();
    EXPECT_TRUE(leave.open(QFile::ReadOnly));
    EXPECT_FALSE(leave.readAll().trimmed().isEmpty());
}

}  // namespace
}  // namespace aulivo
