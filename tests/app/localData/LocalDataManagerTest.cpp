/*
 * Checks what the manager remembers about recordings, documents, questionnaires, passcode servers
 * and account settings, using a real database file in a temporary folder. The fixture redirects
 * storage, installs the accessor factory, then fetches and initialises the shared manager, in that
 * order. Opening content means filling the process-wide define and gateway and asking the manager
 * to store them. Later calls about play dates or resume positions take no key and apply to
 * whatever was opened last.
 */
#include "app/localData/LocalDataManager.h"

#include <gtest/gtest.h>

#include <QDateTime>
#include <QTemporaryDir>
#include <QTimeZone>

#include "app/MainModelLocator.h"
#include "app/localData/LocalDataAccessor.h"
#include "data/settings/DocumentDefine.h"
#include "data/settings/OndemandDefine.h"
#include "runtime/files/Folders.h"
#include "runtime/store/DatabaseError.h"

namespace aulivo {
namespace {

class LocalDataManagerTest : public ::testing::Test {
protected:
    LocalDataManagerTest()
    {
        folders::setStorage(folder.path());
        LocalDataManager::setLocalDataAccessorClass([] { return std::make_unique<LocalDataAccessor>(); });
        // An empty function must not displace the factory just set, or getInstance() would throw
        // as it does in needsAnAccessorClass.
        LocalDataManager::setLocalDataAccessorClass({});
        manager = LocalDataManager::getInstance();
        manager->init();
    }
    // Runs before the members are destroyed, so storage no longer points at the folder when the
    // folder is removed.
    ~LocalDataManagerTest() override { folders::setStorage({}); }

    // An isHistory of 1 puts the recording in the contents list; 0 or a default Value stores it
    // unlisted.
    static void openRecording(const QString& gateway, const QString& key, const Value& isHistory = 1)
    {
        MainModelLocator::getInstance()->amfURL = gateway;
        OndemandDefine::createWithObject(Value::record({{"title", key + "'s title"},
                                                        {"description", "text"},
                                                        {"publicKey", key},
                                                        {"totalDuration", 95.7},
                                                        {"isHistory", isHistory}}));
        LocalDataManager::getInstance()->updateOndemandByDefineData();
    }

    static void openDocument(const QString& gateway, const QString& key)
    {
        MainModelLocator::getInstance()->amfURL = gateway;
        DocumentDefine::createWithObject(Value::record({{"title", key}, {"publicKey", key}}));
        LocalDataManager::getInstance()->updateDocumentByDefineData();
    }

    /// Moves what is stored into the past: time stamps tell whole seconds only.
    void age(const QString& table, const QString& column, const QString& time) const
    {
        DatabaseAccessor db;
        db.connnect(folder.filePath("Aulivo.db"), LocalDataAccessor::ENCRYPT_KEY);
        // Names cannot be bound as parameters, so table and column are spliced in. All rows that
        // have a time get the same one, so a test has to age old content before it plays newer
        // content.
        db.executeUpdate(
            SqlData(u"update %1 set %2 = :time where %2 is not null"_s.arg(table, column), {{":time", time}}));
    }

    QStringList history(int limit = 0) const
    {
        QStringList keys;
        for (const auto& content : manager->getContentsList(limit))
            keys += content->publicKey;
        return keys;
    }

    QTemporaryDir folder;
    std::shared_ptr<LocalDataManager> manager;
};

TEST(LocalDataManager, needsAnAccessorClass)
{
    EXPECT_THROW(LocalDataManager::getInstance(), Error);
}

// The recording is stored but unlisted, so there is a row to ask about: its position is a resume
// at 0, not an invalid one, and its play date is absent.
TEST_F(LocalDataManagerTest, beginsEmpty)
{
    openRecording("url", "unlisted", 0);
    EXPECT_EQ(manager->getLastSuccessURLforPasscode(), u""_s);
    EXPECT_EQ(history(), QStringList());
    EXPECT_EQ(manager->getLastPlayDateOndemand(), std::nullopt);
    EXPECT_TRUE(manager->getOndemandResumePosition().isResumeMode());
    EXPECT_EQ(manager->getOndemandResumePosition().msecTime(), 0);
    EXPECT_EQ(manager->getQidTable().id(), 1);
    EXPECT_TRUE(manager->getQidTable().quazelId.isNull());
}

TEST_F(LocalDataManagerTest, listsTheHistoryWithTheLastPlayedFirst)
{
    openRecording("url", "old");
    manager->updateLastPlayDateOndemand();
    age("ondemand", "last_play_date", "2020-02-29 12:00:00");
    openDocument("url", "older");
    manager->updateLastPlayDateDocument();
    age("document", "last_play_date", "2020-02-28 12:00:00");
    openDocument("url", "never played");
    openRecording("url", "new");
    manager->updateLastPlayDateOndemand();
    openRecording("url", "unlisted", {});

    // Recordings and documents are sorted as one list: played now, 29 February, 28 February, then
    // the one without a date. The limit counts both kinds together.
    EXPECT_EQ(history(), QStringList({"new", "old", "older", "never played"}));
    EXPECT_EQ(history(2), QStringList({"new", "old"}));

    const auto contents = manager->getContentsList();
    const auto recording = std::dynamic_pointer_cast<localData::OndemandData>(contents[1]);
    ASSERT_TRUE(recording);
    EXPECT_EQ(recording->title, u"old's title"_s);
    EXPECT_EQ(recording->description, u"text"_s);
    EXPECT_EQ(recording->amfURL, u"url"_s);
    // The 95.7 seconds are cut to 95, not rounded to 96.
    EXPECT_EQ(recording->totalDurationSecond, 95);
    EXPECT_TRUE(std::dynamic_pointer_cast<localData::DocumentData>(contents[2]));
    EXPECT_EQ(contents[3]->lastPlayDate, std::nullopt);
}

// Stored times are UTC. Tokyo is nine hours ahead, so 15:30 on the 28th is 00:30 on the 29th
// there, and that day began at 15:00 UTC. The list gives the start of the local day, while
// getLastPlayDateOndemand() keeps the half hour.
TEST_F(LocalDataManagerTest, tellsDaysAsTheyAreHere)
{
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Asia/Tokyo");
    tzset();
    openRecording("url", "key");
    manager->updateLastPlayDateOndemand();
    age("ondemand", "last_play_date", "2020-02-28 15:30:00");

    const double midnight =
        static_cast<double>(QDateTime({2020, 2, 28}, {15, 0}, QTimeZone::utc()).toMSecsSinceEpoch());
    EXPECT_EQ(manager->getContentsList()[0]->lastPlayDate, Date{midnight});
    EXPECT_EQ(manager->getLastPlayDateOndemand(), Date{midnight + 30 * 60 * 1000});

    zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
    tzset();
}

// Gateway and public key together identify a recording: the same key under another gateway starts
// afresh, and coming back finds the first row intact.
TEST_F(LocalDataManagerTest, keepsWhatBelongsToARecordingWhenItIsOpenedAgain)
{
    openRecording("url", "key");
    manager->updateOndemandResumePosition(OndemandStartPositionData(2, 12'345));
    manager->updateLastPlayDateOndemand();
    openRecording("other url", "key");
    EXPECT_EQ(manager->getOndemandResumePosition().sceneIndex(), 0);
    EXPECT_EQ(manager->getLastPlayDateOndemand(), std::nullopt);

    openRecording("url", "key", 0);
    const auto position = manager->getOndemandResumePosition();
    EXPECT_EQ(position.sceneIndex(), 2);
    // Positions are kept in whole seconds: 12,345 ms is stored as 12 s and returns as 12,000 ms.
    EXPECT_EQ(position.msecTime(), 12'000);
    EXPECT_TRUE(position.isResumeMode());
    EXPECT_NE(manager->getLastPlayDateOndemand(), std::nullopt);
    EXPECT_EQ(history(), QStringList({"key", "key"}));  // once listed, always listed

    // The flag can be raised later but not lowered: 0 leaves the count at two, and a following 1
    // makes it three.
    openRecording("url", "later", 0);
    EXPECT_EQ(history().size(), 2);
    openRecording("url", "later", 1);
    EXPECT_EQ(history().size(), 3);
}

TEST_F(LocalDataManagerTest, remembersAnsweredQuestionnairesOnce)
{
    manager->registAnsweredEnquete("url", 7);
    manager->registAnsweredEnquete("url", 7);
    EXPECT_TRUE(manager->isAnsweredEnquete("url", 7));
    EXPECT_FALSE(manager->isAnsweredEnquete("url", 8));
    EXPECT_FALSE(manager->isAnsweredEnquete("other", 7));
}

// The latest registration wins whatever the stored times say. In the second pass the existing rows
// are stamped 2999, as if the clock had since been set back. Server "a" comes twice because a
// known server must be able to become the last one again.
TEST_F(LocalDataManagerTest, remembersTheServerThatAnsweredLast)
{
    for (const QString& clockBefore : {u"2020-01-01 00:00:00"_s, u"2999-12-31 23:59:59"_s}) {
        for (const QString& server : {u"a"_s, u"b"_s, u"a"_s, u"c"_s}) {
            age("passcode_amf_url", "update_date", clockBefore);
            manager->registSuccessURLforPasscode(server);
            EXPECT_EQ(manager->getLastSuccessURLforPasscode(), server);
        }
    }
}

// registMulti() replaces its own six columns and leaves token and contracts alone. A null is
// written like any other value, so the earlier password is erased.
TEST_F(LocalDataManagerTest, keepsTheAccountServicesSettings)
{
    manager->registMulti("live", "ondemand", "api", "portal", "consumer", "password");
    manager->registQidAuthToken("token");
    manager->registQidContracts(R"([{"contractId":"1"}])");
    manager->registMulti("live 2", "ondemand", "api", "portal", "consumer", {});

    const QidEntity settings = manager->getQidTable();
    EXPECT_EQ(settings.liveAmfUrl, u"live 2"_s);
    EXPECT_EQ(settings.qidConsumerKey, u"consumer"_s);
    EXPECT_TRUE(settings.qidApiPassword.isNull());
    EXPECT_EQ(settings.qidAuthToken, u"token"_s);
    EXPECT_EQ(settings.qidContractsObject()[0]["contractId"], "1");
    manager->registQidAuthToken({});
    EXPECT_TRUE(manager->selectQidAuthToken().isNull());
}

}  // namespace
}  // namespace aulivo
