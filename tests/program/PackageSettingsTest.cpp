/*
 * Configures one small CMake project again and again, each time with another SECRET in the
 * environment, and compares what it writes into the file package. Source and build folder are the
 * same and stay for the whole test, so CMake's cache carries over from run to run and the order of
 * the calls matters.
 */
#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "support/MachineTime.h"
#include "support/Program.h"

namespace aulivo {
namespace {

/// A build folder from which one package after the other is made.
class PackageSettingsTest : public ::testing::Test {
protected:
    PackageSettingsTest()
    {
        QFile project(folder.filePath("CMakeLists.txt"));
        EXPECT_TRUE(project.open(QFile::WriteOnly));
        project.write("cmake_minimum_required(VERSION 3.25)\nproject(Package NONE)\ninclude(" AULIVO_CMAKE
                      ")\n"
                      "aulivo_setting(SECRET OPTIONAL MATCHES \"[0-9]+\" MUST \"be a number\")\n"
                      "file(WRITE ${CMAKE_BINARY_DIR}/package \"${SECRET}\")\n");
    }

    /// What the package holds; "refused" when the setting is.
    [[nodiscard]] QByteArray packageWith(const QString& secret) const
    {
        testing::Program cmake("env", {"SECRET=" + secret, "cmake", "-S", folder.path(), "-B", folder.path()});
        // Asked before the file is read, since the package of an earlier run may still lie in the
        // folder.
        if (!cmake.succeeds())
            return "refused";
        QFile package(folder.filePath("package"));
        return package.open(QFile::ReadOnly) ? package.readAll() : "none";
    }

    testing::MachineTime time;
    QTemporaryDir folder;
};

TEST_F(PackageSettingsTest, holdForOnePackage)
{
    EXPECT_EQ(packageWith("12345678"), "12345678");
    EXPECT_EQ(packageWith(""), "") << "it would carry the secrets of the one before";
    EXPECT_EQ(packageWith("mistyped"), "refused");
    EXPECT_EQ(packageWith(""), "");
}

}  // namespace
}  // namespace aulivo
