#include "support/PlayedDisplay.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

#include "support/waitFor.h"

namespace aulivo::testing {

PlayedDisplay::PlayedDisplay()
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

}  // namespace aulivo::testing
