#include "runtime/platform/Browser.h"

#include <gtest/gtest.h>

#include <QDesktopServices>
#include <QFile>
#include <QTemporaryDir>
#include <QTextBrowser>

namespace aulivo {
namespace {

/// A desktop that names this program for every address.
class Desktop {
public:
    explicit Desktop(const QByteArray& program) : _path(qgetenv("PATH"))
    {
        QFile answer(_folder.filePath("xdg-mime"));
        EXPECT_TRUE(answer.open(QFile::WriteOnly));
        answer.write("#!/bin/sh\necho " + program + "\n");
        answer.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", _folder.path().toUtf8() + ':' + _path);
        QDesktopServices::setUrlHandler("mailto", &mail, "setSource");
    }
    ~Desktop()
    {
        QDesktopServices::unsetUrlHandler("mailto");
        qputenv("PATH", _path);
    }

    QTextBrowser mail;  // takes what the desktop is given

private:
    QTemporaryDir _folder;
    QByteArray _path;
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

}  // namespace
}  // namespace aulivo
