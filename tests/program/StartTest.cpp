#include <gtest/gtest.h>

#include "support/Program.h"

namespace aulivo {
namespace {

QStringList withoutDisplay(const QString& option)
{
    return {"-u", "DISPLAY", "-u", "WAYLAND_DISPLAY", "-u", "QT_QPA_PLATFORM", AULIVO_PROGRAM, option};
}

TEST(Start, needsADisplayForMoreThanHelp)
{
    testing::Program help("env", withoutDisplay("--help"));
    EXPECT_TRUE(help.succeeds());
    EXPECT_TRUE(help.output().contains("--device"));

    testing::Program client("env", withoutDisplay("--time-start"));
    EXPECT_EQ(client.exitCode(), 1);
    EXPECT_TRUE(client.output().contains("Aulivo needs a display"));
}

}  // namespace
}  // namespace aulivo
