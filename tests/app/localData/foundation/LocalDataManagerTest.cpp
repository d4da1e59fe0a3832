/*
 * Checks the static, key-value based LocalDataManager of the foundation namespace, which shares
 * its name with the database-backed one but needs no instance or init(). Setters and getters meet
 * in the SeminarInfo settings, held in memory and in a file below the storage folder. The tests
 * cover defaults, a simulated restart, expiry, values of the wrong type and a file that cannot be
 * read or written.
 */
#include "app/localData/foundation/LocalDataManager.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "runtime/files/Folders.h"
#include "runtime/object/Singletons.h"
#include "runtime/store/KeyValueStore.h"
#include "support/ManualTime.h"

namespace aulivo::foundation {
namespace {

class KeyValueLocalDataTest : public ::testing::Test {
protected:
    KeyValueLocalDataTest() { folders::setStorage(folder.path()); }
    // Storage is reset here, before the folder member is destroyed and its directory deleted.
    ~KeyValueLocalDataTest() override { folders::setStorage({}); }

    QTemporaryDir folder;
};

TEST_F(KeyValueLocalDataTest, beginsWithDefaults)
{
    EXPECT_EQ(LocalDataManager::cameraName(), std::nullopt);
    EXPECT_EQ(LocalDataManager::microphoneName(), std::nullopt);
    // An unset gain is -1, so callers can tell it from a gain set to 0.
    EXPECT_EQ(LocalDataManager::microphoneGain(), -1);
    EXPECT_FALSE(LocalDataManager::cameraAspectWide());
    EXPECT_EQ(LocalDataManager::lastLoginName(), std::nullopt);
    EXPECT_TRUE(LocalDataManager::getResumePlayData("key").isInvalidMode());
}

TEST_F(KeyValueLocalDataTest, remembersOverARestart)
{
    LocalDataManager::setCameraName("Front");
    LocalDataManager::setMicrophoneName("Headset");
    LocalDataManager::setMicrophoneGain(0);
    LocalDataManager::setCameraAspectWide(true);
    LocalDataManager::setResumePlayTime("key", 3, 75);
    // Dropping the singletons discards what is held in memory, so the checks below prove that the
    // values reached the file.
    Singletons::clear();
    EXPECT_EQ(LocalDataManager::cameraName(), u"Front"_s);
    EXPECT_EQ(LocalDataManager::microphoneName(), u"Headset"_s);
    EXPECT_EQ(LocalDataManager::microphoneGain(), 0);
    EXPECT_TRUE(LocalDataManager::cameraAspectWide());
    const auto position = LocalDataManager::getResumePlayData("key");
    EXPECT_TRUE(position.isResumeMode());
    EXPECT_EQ(position.sceneIndex(), 3);
    // Stored as 75 seconds, returned as 75 × 1,000 milliseconds.
    EXPECT_EQ(position.msecTime(), 75'000);
}

TEST_F(KeyValueLocalDataTest, forgetsTheLoginNameAfterHalfAMinute)
{
    // Created before the name is set, so that the name's age is measured by the time this test
    // advances.
    testing::ManualTime time;
    LocalDataManager::setLastLoginName("Ann");
    time.advance(30'000);
    EXPECT_EQ(LocalDataManager::lastLoginName(), u"Ann"_s);
    // At 30,000 ms the name was still valid; 30,001 ms is the first moment at which it is not.
    time.advance(1);
    EXPECT_EQ(LocalDataManager::lastLoginName(), std::nullopt);
}

TEST_F(KeyValueLocalDataTest, readsValuesOfAnotherKindAsUnset)
{
    {
        KeyValueStore store("SeminarInfo");
        for (const char* key : {"CAMERA_NAME", "MICROPHONE_GAIN", "CAMERA_ASPECT_WIDE", "OTHER_LIST"})
            store.set(key, Value::record({{"a", 1}}));
        // A number is not turned into the text "5"; the name counts as unset.
        store.set("MICROPHONE_NAME", 5);
    }
    EXPECT_EQ(LocalDataManager::cameraName(), std::nullopt);
    EXPECT_EQ(LocalDataManager::microphoneName(), std::nullopt);
    // Here the key exists but holds a record, which gives 0 and not the -1 of a missing key.
    EXPECT_EQ(LocalDataManager::microphoneGain(), 0);
    EXPECT_FALSE(LocalDataManager::cameraAspectWide());
    LocalDataManager::setResumePlayTime("key", 1, 1);
    EXPECT_TRUE(LocalDataManager::getResumePlayData("key").isResumeMode());
}

TEST_F(KeyValueLocalDataTest, logsFailuresAndTriesAgain)
{
    QStringList lines;
    LocalDataManager::setErrorLog(
        [&](const QString& message, const Value& detail) { lines += message + detail.toText(); });
    ASSERT_TRUE(QDir(folder.path()).mkdir("SeminarInfo.json"));
    LocalDataManager::setCameraName("lost");
    EXPECT_EQ(LocalDataManager::cameraName(), std::nullopt);
    // The write and the read that follows it leave two lines, and the lost value is not kept in
    // memory.
    ASSERT_EQ(lines.size(), 2);
    EXPECT_TRUE(lines[0].startsWith(u"LOCAL_SHARED_OBJECT_ERROR\tThe settings cannot be read"_s));

    ASSERT_TRUE(QDir(folder.path()).rmdir("SeminarInfo.json"));
    LocalDataManager::setCameraName("Front");
    EXPECT_EQ(LocalDataManager::cameraName(), u"Front"_s);
    folder.remove();
    LocalDataManager::setCameraName("Back");
    // The write fails because the folder is gone, but the settings were loaded before, so the new
    // value lives on in memory.
    EXPECT_EQ(LocalDataManager::cameraName(), u"Back"_s);
    EXPECT_EQ(lines.size(), 3);
}

}  // namespace
}  // namespace aulivo::foundation
