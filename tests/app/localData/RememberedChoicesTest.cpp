/*
 * Checks the small set of choices kept in the SeminarInfo settings: devices, gain, aspect, login
 * name and resume positions. The accessors are static, so state passes between calls through
 * shared memory and a file in the temporary folder set as storage. Clearing the singletons stands
 * for a restart, after which values can come from the file alone.
 */
#include "app/localData/RememberedChoices.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "runtime/files/Folders.h"
#include "runtime/object/Singletons.h"
#include "runtime/store/KeyValueStore.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class RememberedChoicesTest : public ::testing::Test {
protected:
    RememberedChoicesTest() { folders::setStorage(folder.path()); }
    ~RememberedChoicesTest() override { folders::setStorage({}); }

    QTemporaryDir folder;
};

TEST_F(RememberedChoicesTest, beginsWithDefaults)
{
    EXPECT_EQ(RememberedChoices::cameraName(), std::nullopt);
    EXPECT_EQ(RememberedChoices::microphoneName(), std::nullopt);
    // The -1 means that no gain was ever set, which keeps it apart from 0, a valid choice.
    EXPECT_EQ(RememberedChoices::microphoneGain(), -1);
    EXPECT_FALSE(RememberedChoices::cameraAspectWide());
    EXPECT_EQ(RememberedChoices::lastLoginName(), std::nullopt);
    EXPECT_TRUE(RememberedChoices::getResumePlayData("key").isInvalidMode());
}

TEST_F(RememberedChoicesTest, remembersOverARestart)
{
    RememberedChoices::setCameraName("Front");
    RememberedChoices::setMicrophoneName("Headset");
    RememberedChoices::setMicrophoneGain(0);
    RememberedChoices::setCameraAspectWide(true);
    // The position is given in seconds but read back in milliseconds: 75 becomes 75,000.
    RememberedChoices::setResumePlayTime("key", 3, 75);
    Singletons::clear();
    EXPECT_EQ(RememberedChoices::cameraName(), u"Front"_s);
    EXPECT_EQ(RememberedChoices::microphoneName(), u"Headset"_s);
    EXPECT_EQ(RememberedChoices::microphoneGain(), 0);
    EXPECT_TRUE(RememberedChoices::cameraAspectWide());
    const auto position = RememberedChoices::getResumePlayData("key");
    EXPECT_TRUE(position.isResumeMode());
    EXPECT_EQ(position.sceneIndex(), 3);
    EXPECT_EQ(position.msecTime(), 75'000);
}

// The limit is inclusive: the name is still there at exactly 30,000 ms and gone one millisecond
// later.
TEST_F(RememberedChoicesTest, forgetsTheLoginNameAfterHalfAMinute)
{
    RememberedChoices::setLastLoginName("Ann");
    letPass(30'000);
    EXPECT_EQ(RememberedChoices::lastLoginName(), u"Ann"_s);
    letPass(1);
    EXPECT_EQ(RememberedChoices::lastLoginName(), std::nullopt);
}

TEST_F(RememberedChoicesTest, readsValuesOfAnotherKindAsUnset)
{
    {
        // The block ends this store's life before RememberedChoices opens the same settings.
        KeyValueStore store("SeminarInfo");
        for (const char* key : {"CAMERA_NAME", "MICROPHONE_GAIN", "CAMERA_ASPECT_WIDE", "OTHER_LIST"})
            store.set(key, Value::record({{"a", 1}}));
        store.set("MICROPHONE_NAME", 5);
    }
    EXPECT_EQ(RememberedChoices::cameraName(), std::nullopt);
    EXPECT_EQ(RememberedChoices::microphoneName(), std::nullopt);
    // A gain of the wrong kind reads as 0, unlike a missing one, which reads as -1.
    EXPECT_EQ(RememberedChoices::microphoneGain(), 0);
    EXPECT_FALSE(RememberedChoices::cameraAspectWide());
    // A record lying under OTHER_LIST must not keep a new position from being stored.
    RememberedChoices::setResumePlayTime("key", 1, 1);
    EXPECT_TRUE(RememberedChoices::getResumePlayData("key").isResumeMode());
}

TEST_F(RememberedChoicesTest, logsFailuresAndTriesAgain)
{
    QStringList lines;
    RememberedChoices::setErrorLog(
        [&](const QString& message, const Value& detail) { lines += message + detail.toText(); });
    // A directory in the place of the settings file makes reading fail.
    ASSERT_TRUE(QDir(folder.path()).mkdir("SeminarInfo.json"));
    RememberedChoices::setCameraName("lost");
    EXPECT_EQ(RememberedChoices::cameraName(), std::nullopt);
    ASSERT_EQ(lines.size(), 2);
    EXPECT_TRUE(lines[0].startsWith(u"LOCAL_SHARED_OBJECT_ERROR\tThe settings cannot be read"_s));

    // Once the obstacle is gone the next call works without a restart, so a failure must not be
    // remembered.
    ASSERT_TRUE(QDir(folder.path()).rmdir("SeminarInfo.json"));
    RememberedChoices::setCameraName("Front");
    EXPECT_EQ(RememberedChoices::cameraName(), u"Front"_s);
    // With the folder gone the value cannot be written, yet it still reads back from memory. That
    // adds one log line, three in all.
    folder.remove();
    RememberedChoices::setCameraName("Back");
    EXPECT_EQ(RememberedChoices::cameraName(), u"Back"_s);
    EXPECT_EQ(lines.size(), 3);
}

}  // namespace
}  // namespace aulivo
