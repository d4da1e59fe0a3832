/*
 * Checks a store that keeps named values in a JSON file inside the storage folder. A store reads
 * its file when it is constructed and writes within set(), so the tests make another store of the
 * same name to see what has reached the disk.
 */
#include "runtime/store/KeyValueStore.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "runtime/encoding/Json.h"
#include "runtime/files/Folders.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

class KeyValueStoreTest : public ::testing::Test {
protected:
    // Storage must lead to the temporary folder before a test makes its store, and is reset while
    // that folder still exists.
    KeyValueStoreTest() { folders::setStorage(folder.path()); }
    ~KeyValueStoreTest() override { folders::setStorage({}); }

    QTemporaryDir folder;
};

TEST_F(KeyValueStoreTest, keepsTypesOverARestart)
{
    const Value values =
        json::parse(uR"({"zero":0,"text":"0","no":false,"null":null,"list":[{"key":"é","s":12.5}],"empty":""})"_s);
    {
        KeyValueStore store("SeminarInfo");
        for (const auto& [key, value] : values.entries())
            store.set(key, value);
    }
    const KeyValueStore store("SeminarInfo");
    // Compared as JSON text, so that 0, "0", false and null count as different.
    for (const auto& [key, value] : values.entries())
        EXPECT_EQ(json::write(store.value(key)), json::write(value)) << key.toStdString();
    EXPECT_TRUE(store.value("absent").isMissing());
}

TEST_F(KeyValueStoreTest, handsOutCopies)
{
    KeyValueStore store("SeminarInfo");
    Value list = Value::list({1});
    store.set("list", list);
    list.append(2);
    store.value("list").append(3);
    EXPECT_EQ(store.value("list").size(), 1);
}

TEST_F(KeyValueStoreTest, reportsADamagedFileOnceAndBeginsAfresh)
{
    QFile file(folder.filePath("SeminarInfo.json"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("{\"gain\":");
    file.close();
    EXPECT_THROW(KeyValueStore("SeminarInfo"), Error);
    KeyValueStore store("SeminarInfo");
    store.set("gain", 50);
    EXPECT_EQ(KeyValueStore("SeminarInfo").value("gain"), 50);
}

TEST_F(KeyValueStoreTest, reportsAWriteThatFailedAndStillKnowsTheValue)
{
    KeyValueStore store("SeminarInfo");
    // With its folder gone the file cannot be written; the error must not take the value out of
    // memory.
    folder.remove();
    EXPECT_THROW(store.set("gain", 50), Error);
    EXPECT_EQ(store.value("gain"), 50);
}

}  // namespace
}  // namespace aulivo
