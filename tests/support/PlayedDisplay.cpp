#include "support/PlayedDisplay.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QRegularExpression>
#include <csignal>

#include "support/waitFor.h"

namespace aulivo::testing {

PlayedDisplay::PlayedDisplay(QSize size)
    : _size(size),
      _server("Xvfb", {"-displayfd", "1", "-nolisten", "tcp", "-fbdir", _folder.path(), "-screen", "0",
                       u"%1x%2x24"_s.arg(size.width()).arg(size.height()),
                       "-noreset"})  // else whoever comes while the last one goes is turned away
{
    // It complains about displays that others have, before it tells its own.
    static const QRegularExpression line("^(\\d+)\n", QRegularExpression::MultilineOption);
    QRegularExpressionMatch number;
    const bool answers = waitFor([&] {
        number = line.match(QString::fromLatin1(_server.output()));
        return number.hasMatch() || !_server.isRunning();
    });
    EXPECT_TRUE(answers && number.hasMatch()) << _server.output().toStdString();
    _name = u':' + number.captured(1);
}

std::vector<QRgb> PlayedDisplay::pixels() const
{
    std::vector<QRgb> pixels(static_cast<std::size_t>(_size.width()) * _size.height());
    const auto bytes = static_cast<qint64>(pixels.size() * sizeof(QRgb));
    QFile file(_folder.filePath("Xvfb_screen0"));  // they are at its end
    EXPECT_TRUE(file.open(QFile::ReadOnly) && file.seek(file.size() - bytes));
    EXPECT_EQ(file.read(reinterpret_cast<char*>(pixels.data()), bytes), bytes);
    return pixels;
}

void PlayedDisplay::hang()
{
    EXPECT_EQ(::kill(static_cast<pid_t>(_server.processId()), SIGSTOP), 0);
}

}  // namespace aulivo::testing
