/*
 * Checks whom NotificationCenter calls for a post and in which order, and what happens when
 * observers are added, removed or throw during one. observe registers an object that appends its
 * letter to heard and may then run an action, so the string is a record of the calls. The center
 * is the shared default one, not a new one for each test. A last test covers the interning of
 * names in Utils.
 */
#include "core/NotificationCenter.h"

#include <gtest/gtest.h>

#include "core/Utils.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

class NotificationCenterTest : public ::testing::Test {
protected:
    /// An observer that writes its letter each time it is called, and then does something.
    std::shared_ptr<Object> observe(QChar letter, std::optional<InternedName> name, const Value& sender = {},
                                    std::function<void(Object*)> then = {})
    {
        // The handler gets only a raw pointer, so the caller has to keep the returned object for
        // as long as it should be called.
        auto observer = make<Object>();
        center->addObserver({observer.get(),
                             [=, this, self = observer.get()](const Notification&) {
                                 heard += letter;
                                 if (then)
                                     then(self);
                             }},
                            name, sender);
        return observer;
    }

    std::shared_ptr<NotificationCenter> center = NotificationCenter::getDefaultCenter();
    InternedName news = Utils::intern("news");
    QString heard;
};

TEST_F(NotificationCenterTest, callsSenderThenNameThenEverything)
{
    const auto sender = make<Object>();
    const auto everything = observe(u'e', {});
    const auto name = observe(u'n', news);
    const auto anyOfSender = observe(u'a', {}, sender);
    const auto nameOfSender = observe(u's', news, sender);

    // They were added in the opposite order, so "sane" shows that the closeness of the match
    // decides: sender and name, sender, name, everything.
    center->postNotificationByNameObject(news, sender);
    EXPECT_EQ(heard, u"sane"_s);
    heard.clear();
    center->postNotificationByNameObject(Utils::intern("other news"), {});
    EXPECT_EQ(heard, u"e"_s);
}

TEST_F(NotificationCenterTest, walksItsLiveList)
{
    const auto removeSelf = [this](Object* self) { center->removeObserver(self); };
    std::shared_ptr<Object> added;
    std::shared_ptr<Object> last;
    const auto first = observe(u'1', news, {}, removeSelf);
    // Removing "1" during the post doesn't make it skip "2". "2" then removes itself and "4",
    // which is never called, and adds "+", which the same post still reaches. After "3" has
    // removed itself too, only "+" is left for the second post.
    const auto second = observe(u'2', news, {}, [&](Object* self) {
        removeSelf(self);
        center->removeObserver(last.get());
        added = observe(u'+', news);
    });
    const auto third = observe(u'3', news, {}, removeSelf);
    last = observe(u'4', news);

    center->postNotificationByNameObject(news, {});
    EXPECT_EQ(heard, u"123+"_s);
    center->postNotificationByNameObject(news, {});
    EXPECT_EQ(heard, u"123++"_s);
}

TEST_F(NotificationCenterTest, removesByNameAndSender)
{
    const auto sender = make<Object>();
    const auto observer = make<Object>();
    const NotificationCenter::Handler handler(observer.get(), [this](const Notification&) { heard += u'x'; });
    // One handler is added for name and sender, for the sender, for the name and for everything. A
    // post of news by sender fits all four, so the number of "x" tells how many still answer.
    center->addObserver(handler, news, sender);
    center->addObserver(handler, {}, sender);
    center->addObserver(handler, news);
    center->addObserver(handler);

    center->removeObserverByNameObject(observer.get(), {}, sender);
    center->postNotificationByNameObject(news, sender);
    EXPECT_EQ(heard, u"x"_s);  // only the one for everything is left
}

TEST_F(NotificationCenterTest, endsAPostAtAnErrorAndKeepsItsObservers)
{
    bool fails = true;
    const auto failing = observe(u'f', news, {}, [&](Object*) {
        if (fails)
            throw Error("failed");
    });
    const auto next = observe(u'n', news);
    // The first post ends at "f" and never reaches "n"; the second calls both, which gives "ffn".
    EXPECT_THROW(center->postNotificationByNameObject(news, {}), Error);
    fails = false;
    center->postNotificationByNameObject(news, {});
    EXPECT_EQ(heard, u"ffn"_s);
    EXPECT_THROW(center->addObserver({}, news), Error);
}

TEST(Utils, internsNames)
{
    // New names get consecutive numbers, so these texts must not be interned anywhere earlier, and
    // nothing else may be interned before the last check.
    const auto first = Utils::intern("a name of this test");
    const auto second = Utils::intern("another name of this test");
    EXPECT_EQ(second, first + 1);
    EXPECT_EQ(Utils::intern("a name of this test"), first);
    EXPECT_EQ(Utils::externName(first), u"a name of this test"_s);
    EXPECT_EQ(Utils::externName(second + 1), std::nullopt);
}

}  // namespace
}  // namespace aulivo
