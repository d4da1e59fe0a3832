/*
 * Asks for the cameras once, then looks in this process's memory map for Qt's FFmpeg media plugin,
 * which must be loaded.
 */
#include "runtime/media/SystemCameras.h"

#include <gtest/gtest.h>

#include <QFile>

namespace aulivo {
namespace {

TEST(SystemCamerasTest, areLookedForByThePartOfQtThatNeedsNoPlugins)
{
    std::ignore = SystemCameras().cameras();
    QFile loaded(u"/proc/self/maps"_s);
    ASSERT_TRUE(loaded.open(QFile::ReadOnly));
    EXPECT_TRUE(loaded.readAll().contains("libffmpegmediaplugin"));
}

}  // namespace
}  // namespace aulivo
