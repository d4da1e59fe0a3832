/*
 * Checks how the list of contents is fetched, ordered and limited, and how one of its entries is
 * started. A test logs in, asks the manager for the list, picks an entry by its id and waits for
 * the event that ends the request. The server's disturbance bends answers, and the requests it saw
 * show what was asked. The manager holds both the list and the selected entry, so the list must be
 * there before pick() can find anything.
 */
#include "account/AccountTest.h"
#include "account/contents/QidContentsManager.h"
#include "account/contents/QidContentsManagerEvent.h"
#include "app/MobileLanguageManager.h"
#include "runtime/platform/Browser.h"

namespace aulivo::testing {
namespace {

using News = QidContentsManagerEvent;

std::shared_ptr<QidContentsManager> manager()
{
    return QidContentsManager::getInstance();
}

/// An event with the code of its message, if there is one.
QString ended(const News& event)
{
    // "(E341)" at the end of a message is cut to "E341)" and then to "E341", which gives
    // "didFailedUpdateList E341". A message without a code gives the type alone.
    const QString code = event.alertMessage().section(u'(', -1);
    return event.alertMessage().endsWith(u')') ? event.type() + u" "_s + code.chopped(1) : event.type();
}

class ContentsTest : public AccountTest {
protected:
    ContentsTest()
    {
        // The address is noted before isTaken is returned, so opened also holds refused ones. The
        // opener refers to this fixture, hence its removal in the destructor.
        browser::setOpener([this](const QString& address) { return opened.append(address), isTaken; });
    }
    ~ContentsTest() override { browser::setOpener({}); }

    static QString awaitEnd(const QStringList& types, const std::function<void()>& begin)
    {
        // Listens before begin() runs, since an end may be told before that call returns.
        Heard ends;
        ends.listenTo<News>(*manager(), types, ended);
        begin();
        EXPECT_TRUE(waitFor([&] { return !ends.isEmpty(); }));
        return ends.join(u' ');
    }
    static QString requestList()
    {
        return awaitEnd({News::DID_SCCESS_UPDATE_LIST, News::DID_FAILED_UPDATE_LIST},
                        [] { manager()->requestContentsList(); });
    }
    // Hides the base's start() without parameters, which begins the client and is still what
    // restart() calls.
    static QString start(const QString& id)
    {
        pick(id);
        return awaitEnd({News::DID_VALID_CONTENT, News::DID_INVALID_CONTENT},
                        [] { manager()->requestValidContents(); });
    }
    static void pick(const QString& id)
    {
        const auto& all = manager()->contentsList();
        const auto found = std::ranges::find(all, id, &QidContentsData::contentsId);
        // The assertion returns from pick() only, so after a missing id start() would go on with
        // whatever was selected before.
        ASSERT_NE(found, all.end());
        manager()->selectedContentsData = *found;
    }
    static QStringList shownIds()
    {
        QStringList ids;
        for (const auto& content : manager()->contentsList())
            ids.append(content->contentsId);
        return ids;
    }

    /// The questions for lists, as "type results".
    [[nodiscard]] QStringList listQuestions() const
    {
        QStringList questions;
        for (const auto& request : server.requests()) {
            if (request.path.endsWith(u"open"))
                questions.append(request.query.queryItemValue("type") + u' ' + request.query.queryItemValue("results"));
        }
        return questions;
    }

    QStringList opened;
    bool isTaken = true;  // there is a browser
};

// The list

TEST_F(ContentsTest, areTheNextSeminarsAndThenTheNewestRecordings)
{
    ASSERT_EQ(login(withThreeContracts()), "didLogin");
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
    EXPECT_EQ(shownIds(), QStringList({"104", "101", "102", "105", "106", "103", "201", "202", "203"}));
    // Six seminars take six of the 50 places, so recordings are asked for with 50 - 6 = 44.
    EXPECT_EQ(listQuestions(), QStringList({"seminar 50", "seminar 50", "seminarVS 50", "seminarVS 50",
                                            "ondemandSeminar 44", "ondemandSeminarVS 44"}));
    const auto& recording = *manager()->contentsList()[7];
    EXPECT_EQ(recording.duration, "2026.11.01 00:00 - 2027.11.01 00:00 (GMT+09:00)");
    EXPECT_EQ(manager()->contentsList()[8]->duration, "2026.10.01 00:00 - (GMT+09:00)");
    EXPECT_EQ(recording.tag, "CMS,service202");
    EXPECT_FALSE(manager()->contentsList()[5]->isOpen());
}

// Fifty seminars leave 50 - 50 = 0 places, so only the four questions about seminars are asked.
TEST_F(ContentsTest, areFiftyAtMost)
{
    ASSERT_EQ(login(withOneContract()), "didLogin");
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
    EXPECT_EQ(shownIds().size(), 50);
    EXPECT_EQ(shownIds().front(), "1001");
    EXPECT_EQ(listQuestions().size(), 4) << "there is no room for recordings";
}

TEST_F(ContentsTest, haveAnOrderEvenWithoutReadableTimes)
{
    const auto element = [](const QString& id, const QString& period) {
        return u"<SubContents><Id>%1</Id><ValidDuration>%2</ValidDuration></SubContents>"_s.arg(id, period);
    };
    // b and c start at the same moment, since 4:4:5 at +01:00 is 3:4:5 in UTC. "never" has no
    // slash after its start and is left out of the list.
    const QString answer = u"<a>"_s + element("unknown", "some day/") + element("b", "2027-1-2T3:4:5+00:00/") +
                           element("never", "2027-1-1T3:4:5+00:00") + element("c", "2027-1-2T4:4:5+01:00/") +
                           element("a", "2027-1-1T3:4:5+00:00/") + u"</a>"_s;
    ASSERT_EQ(login(withoutContract()), "didLogin");
    // Set directly, because disturb() passes on only the answer and this choice needs the request.
    // The VS types and all other paths get an empty list.
    server.disturb = [&](const auto& request, auto& response) {
        const QString type = request.query.queryItemValue("type");
        const bool isFirst = request.path.endsWith("/open") && !type.endsWith("VS");
        response = service::HttpResponse::xml(isFirst ? answer : u"<a/>"_s);
    };
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
    // First the seminars, earliest first, then the recordings, newest first. In both, b and c keep
    // the order of the answer and the unreadable time goes last.
    EXPECT_EQ(shownIds(), QStringList({"a", "b", "c", "unknown", "b", "c", "a", "unknown"}));
    EXPECT_EQ(manager()->contentsList()[3]->duration, "some day -");
}

TEST_F(ContentsTest, areNoneWithoutALogin)
{
    Heard heard(*manager(), {News::DID_SCCESS_UPDATE_LIST});
    manager()->requestContentsList();
    EXPECT_EQ(heard.size(), 1);
    EXPECT_TRUE(server.requests().empty());
}

TEST_F(ContentsTest, areNoneWhenAnyQuestionFails)
{
    ASSERT_EQ(login(withThreeContracts()), "didLogin");
    server.disturb = [](const auto& request, auto& response) {
        if (request.query.queryItemValue("type") == u"seminarVS")
            response = service::HttpResponse::text("nonsense");
    };
    EXPECT_EQ(requestList(), "didFailedUpdateList E341");
    EXPECT_TRUE(shownIds().isEmpty());
    // Two for seminar and one for seminarVS: the first failure stops the questions, and what the
    // earlier ones brought isn't shown.
    EXPECT_EQ(listQuestions().size(), 3);
    server.disturb = {};
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
}

TEST_F(ContentsTest, areNeverThoseOfSomebodyElse)
{
    ASSERT_EQ(login(withThreeContracts()), "didLogin");
    // Keeps the answers on their way while the account or the contract changes. A logout in
    // between still ends the request with a success event.
    const auto slowly = [](auto& response) { response.delayMs = 100; };
    disturb("open", slowly);
    EXPECT_EQ(awaitEnd({News::DID_SCCESS_UPDATE_LIST},
                       [] {
                           manager()->requestContentsList();
                           QidAuthManager::getInstance()->requestLogout();
                       }),
              "didSuccessUpdateList");
    ASSERT_EQ(login(withoutContract()), "didLogin");
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
    EXPECT_EQ(shownIds(), QStringList("301"));

    QidAuthManager::getInstance()->requestLogout();
    EXPECT_TRUE(shownIds().isEmpty());
    ASSERT_EQ(login(withThreeContracts()), "didLogin");
    // Still running when c21 is chosen below; its answer must not pass for the list of the new
    // contract.
    manager()->requestContentsList();
    QidDefine::getInstance()->setSelectedContractId("c21");
    EXPECT_EQ(requestList(), "didSuccessUpdateList");
    EXPECT_EQ(shownIds(), QStringList("401")) << "of the contract chosen since";
}

// The start

class StartTest : public ContentsTest {
protected:
    // Expectations, not assertions, because an assertion returns from its function, which a
    // constructor doesn't allow.
    StartTest()
    {
        EXPECT_EQ(login(withThreeContracts()), "didLogin");
        EXPECT_EQ(requestList(), "didSuccessUpdateList");
    }

    [[nodiscard]] bool wasBrowsed(const QString& id) const
    {
        return std::ranges::any_of(
            server.requests(), [&](const auto& request) { return request.query.queryItemValue("contents_id") == id; });
    }
    void answerSessionKey(const Value& answer)
    {
        server.setMethod("FlashGateway.getSessionKey", [answer](const auto&) { return answer; });
    }
};

TEST_F(StartTest, showsWebPagesInTheBrowser)
{
    EXPECT_EQ(start("105"), "didValidContent");
    EXPECT_EQ(opened, QStringList(gateway.address() + "/portal/once/105"));
    EXPECT_TRUE(wasBrowsed("105"));
    EXPECT_EQ(start("106"), "didInvalidContent E351") << "the portal knows no address";
    isTaken = false;
    EXPECT_EQ(start("105"), "didInvalidContent E351") << "there is no browser";
}

TEST_F(StartTest, handsNothingButWebPagesToTheSystem)
{
    for (const QString& address : {u"file:///etc/passwd"_s, u"mailto:somebody@example.com"_s, u"nonsense"_s}) {
        disturb("/105", [&](auto& response) {
            response =
                service::HttpResponse::xml(u"<a><Status>open</Status><OnetimeUrl>%1</OnetimeUrl></a>"_s.arg(address));
        });
        EXPECT_EQ(start("105"), "didInvalidContent E351") << qPrintable(address);
    }
    EXPECT_TRUE(opened.isEmpty());
}

TEST_F(StartTest, failsWithAnyOfItsSteps)
{
    // The code lacks its last digit: "E35" becomes "E352", both for an error 500 and for an answer
    // that breaks off. A recording, 201, is used for "/ondemand".
    for (const auto& [path, code] :
         {std::pair(u"/101"_s, u"E35"_s), {u"/ondemand"_s, u"E16"_s}, {u"/browsed"_s, u"E37"_s}}) {
        const QString id = path == u"/ondemand" ? u"201"_s : u"101"_s;
        disturb(path, [](auto& response) { response = service::HttpResponse::error(500); });
        EXPECT_EQ(start(id), "didInvalidContent " + code + "2");
        disturb(path, [](auto& response) { response.cutAfter = 3; });
        EXPECT_EQ(start(id), "didInvalidContent " + code + "2");
    }
    disturb("/live", [](auto& response) { response = service::HttpResponse::error(500); });
    pick("105");
    EXPECT_EQ(awaitEnd({News::DID_INVALID_CONTENT}, [] { manager()->requestValidAppVersion(); }),
              "didInvalidContent E182");
    // An answer that arrives whole but isn't accepted ends in 1 instead of 2.
    disturb("/browsed", [](auto& response) { response.body = "<a><Result>TRUE</Result></a>"; });
    EXPECT_EQ(start("105"), "didInvalidContent E371");
    disturb({}, {});
    // Without a session key the live seminar fails, but the web page starts, as it needs none.
    answerSessionKey(nullptr);
    EXPECT_EQ(start("101"), "didInvalidContent E161");
    EXPECT_EQ(start("105"), "didValidContent");
}

TEST_F(StartTest, tellsWhyTheServiceRefusesIt)
{
    // Compares the whole message, because the reason is in its words, which ended() drops. An
    // empty id keeps the selection, as the list is empty after the logout.
    const auto expect = [&](const QString& id, Text reason) {
        if (!id.isEmpty())
            pick(id);
        Heard messages;
        messages.listenTo<News>(*manager(), {News::DID_INVALID_CONTENT}, &News::alertMessage);
        manager()->requestValidContents();
        EXPECT_TRUE(waitFor([&] { return !messages.isEmpty(); }));
        EXPECT_EQ(messages.join(u' '), MobileLanguageManager::getValue(reason));
    };
    expect("103", "ERROR_OF_BEFORE_START"_text);
    expect("104", "ERROR_OF_ALREADY_END_SEMINAR"_text);
    // For a recording, codes 1 and 2 both mean that it isn't public; only a live seminar tells
    // them apart.
    const std::tuple<int, Text, Text> refusals[] = {
        {1, "ERROR_OF_BEFORE_START"_text, "ERROR_OF_NOT_PUBLIC_SEMINAR"_text},
        {2, "ERROR_OF_ALREADY_END_SEMINAR"_text, "ERROR_OF_NOT_PUBLIC_SEMINAR"_text},
        {4, "ERROR_OF_IP_RESTRICT"_text, "ERROR_OF_IP_RESTRICT"_text},
        {5, "ERROR_OF_CAPACITY_OVER"_text, "ERROR_OF_CAPACITY_OVER"_text},
    };
    for (const auto& [code, live, recorded] : refusals) {
        answerSessionKey(Value::record({{"code", code}, {"uri", "quazel-seminar2://liveinfo"}}));
        expect("101", live);
        expect("201", recorded);
    }
    answerSessionKey(Value::record({{"code", 0}}));
    expect("101", "ERROR_OF_ALREADY_END_SEMINAR"_text);
    QidAuthManager::getInstance()->requestLogout();
    expect({}, "ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text);
}

TEST_F(StartTest, endsWithoutAWordWhenItIsStopped)
{
    Heard heard(*manager(), {News::DID_VALID_CONTENT, News::DID_INVALID_CONTENT});
    // Each round stops the start while the answer is held back for 100 ms. Even at "/browsed" no
    // page has been opened, so the opening waits for that answer.
    for (const QString& step : {u"/105"_s, u"/browsed"_s}) {
        bool hasArrived = false;
        disturb(step, [&](auto& response) {
            hasArrived = true;
            response.delayMs = 100;
        });
        pick("105");
        manager()->requestValidContents();
        ASSERT_TRUE(waitFor([&] { return hasArrived; }));
        manager()->stopRequests();
    }
    // Replaces the last disturbance, which refers to a variable of the loop. The 300 ms then
    // outlast the delay of 100 ms, so a late answer would show.
    disturb({}, {});
    letPass(300);
    EXPECT_TRUE(heard.isEmpty() && opened.isEmpty());
    EXPECT_EQ(start("105"), "didValidContent");
}

}  // namespace
}  // namespace aulivo::testing
