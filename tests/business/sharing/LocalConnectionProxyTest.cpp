/*
 * Lets two connection proxies in one process call each other by name. A request goes to a method
 * set on the other side, and its return value comes back to the result handler of the same name on
 * the sender's side. Delivery isn't immediate, so the tests wait for a result or an error;
 * registering, removing and the checks of the name answer at once.
 */
#include "business/sharing/LocalConnectionProxy.h"

#include <gtest/gtest.h>

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

class LocalConnectionProxyTest : public ::testing::Test {
protected:
    using Arguments = LocalConnectionProxy::Arguments;
    using Method = LocalConnectionProxy::Method;
    using ResultHandler = LocalConnectionProxy::ResultHandler;

    std::shared_ptr<LocalConnectionProxy> here = make<LocalConnectionProxy>("here");
    std::shared_ptr<LocalConnectionProxy> there = make<LocalConnectionProxy>("there");
};

TEST_F(LocalConnectionProxyTest, answersRequests)
{
    QStringList results;
    for (const auto* name : {"add", "keep", "unknown"})
        here->setResultHandler(
            name, ResultHandler([&, name](const Value& value) { results += name + u"="_s + value.toText(); }));
    there->setLocalConnectionMethod("unheard", Method([](const Arguments&) { return Value(1); }));
    there->setLocalConnectionMethod("keep", Method([](const Arguments&) { return Value(); }));
    there->setLocalConnectionMethod(
        "add", Method([](const Arguments& numbers) { return Value(numbers[0].toNumber() + numbers[1].toNumber()); }));
    // Two results come from four requests. "unknown" has a handler here but no method there, and
    // "unheard" has a method but no handler. These two go first, so they had their chance by the
    // time the others are answered. A method that returns nothing still answers, as "undefined",
    // and add gives 1 + 2 = 3.
    for (const auto* name : {"unknown", "unheard", "keep", "add"})
        here->send("there", name, {1, 2});
    EXPECT_TRUE(waitFor([&] { return results.size() == 2; }));
    EXPECT_EQ(results, QStringList({"keep=undefined", "add=3"}));
}

TEST_F(LocalConnectionProxyTest, hasOneHandlerForAName)
{
    const auto returning = [](int number) { return Method([number](const Arguments&) { return Value(number); }); };
    // Kept in variables because a method is removed by naming the very one that was set.
    const Method first = returning(1);
    const Method second = returning(2);
    int result = 0;
    here->setResultHandler("get", ResultHandler([&](const Value& value) { result = value.toInt32(); }));
    EXPECT_TRUE(there->setLocalConnectionMethod("get", first));
    // A taken name isn't overwritten, and the next line shows that a method which isn't in place
    // can't remove the one that is. The result 1 proves that the first survived both.
    EXPECT_FALSE(there->setLocalConnectionMethod("get", second));
    EXPECT_FALSE(there->unsetLocalConnectionMethod("get", second));
    here->send("there", "get");
    EXPECT_TRUE(waitFor([&] { return result == 1; }));
    EXPECT_TRUE(there->unsetLocalConnectionMethod("get", first));
    // Works just because the first method has been removed; the same call failed above.
    EXPECT_TRUE(there->setLocalConnectionMethod("get", second));
    here->send("there", "get");
    EXPECT_TRUE(waitFor([&] { return result == 2; }));
}

TEST_F(LocalConnectionProxyTest, needsANameOfItsOwn)
{
    const auto nameless = make<LocalConnectionProxy>();
    EXPECT_THROW(nameless->connect(), Error);
    // Sending needs a name as much as connecting does, even though the receiver has one.
    EXPECT_THROW(nameless->send("there", "get"), Error);
}

/// Results go wherever a request says.
TEST_F(LocalConnectionProxyTest, sendsNoResultOutOfItsFolder)
{
    // Listens at the answering side: the request itself arrives, and it's the delivery of the
    // result that fails.
    testing::Heard problems(*there, {ErrorEvent::asyncError});
    there->setLocalConnectionMethod("get", Method([](const Arguments&) { return Value("secret"); }));
    // The sender's name travels with the request as the place for the result, and this one leads
    // out of the folder that the connections share.
    here->setConnectionName("../elsewhere");
    here->send("there", "get");
    EXPECT_TRUE(waitFor([&] { return !problems.isEmpty(); }));
}

}  // namespace
}  // namespace aulivo
