/*
 * Taps about at random from ten starting places and checks that the main menu can still be
 * reached. Each test enters its place, makes forty rounds of tapping and pausing, and then has
 * twelve steps to get back. The choices draw on one generator seeded from the test flags, so one
 * draw more or less changes the ways after it. Steps are printed before they are taken, and errors
 * that nobody catches fail the test as well.
 */
#include <gtest/gtest.h>

#include <iostream>
#include <map>
#include <random>

#include "mobile/controls.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/Browser.h"
#include "runtime/text/TextField.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"
#include "walk/Guest.h"
#include "walk/Inspector.h"

namespace aulivo::testing {
namespace {

// A start for the walk. The entrance is a plain function pointer, so the lambdas in the table
// below can't capture anything.
struct Place {
    const char* name;
    void (*enter)(Guest& client);
};

// GoogleTest finds this by the type of its argument and prints the place's name instead of the
// bytes of the struct.
void PrintTo(const Place& place, std::ostream* out)
{
    *out << place.name;
}

// Serves two places: the description itself, and the history, which is reached by going back from
// it.
void openDescription(Guest& client)
{
    client.fillShelf();
    client.openContent(u"recording"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
}

const Place places[] = {
    {"menu", [](Guest&) {}},
    {"key entry", [](Guest& client) { client.tap(Client::keyButton()); }},
    {"history",
     [](Guest& client) {
         openDescription(client);
         client.pressBack();
     }},
    {"settings", [](Guest& client) { client.openSettings(0); }},
    {"check", [](Guest& client) { client.tap(Client::checkButton()); }},
    {"account's contents",
     [](Guest& client) {
         client.login(service::knownAccounts().back());
         client.tap(Client::contentsButton());
     }},
    {"description", openDescription},
    {"live room",
     [](Guest& client) {
         // The questionnaire for afterwards waits on the way out, so leaving the room takes more
         // than one step.
         client.play("Anna presents\nBen joins\nthose who log in get a questionnaire after");
         client.enterRoomWithWindows();
         client.play("the poll asks \"Can you hear me?\"");
     }},
    {"recording",
     [](Guest& client) {
         client.fillShelf();
         client.enter(u"recording"_s);
     }},
    {"document",
     [](Guest& client) {
         client.fillShelf();
         client.enter(u"document"_s);
     }},
};

/// Taps whatever can be touched, as a child does that got hold of the device.
/// It takes the same ways each time; "--gtest_random_seed=N" takes others, "--gtest_shuffle --gtest_repeat=N" many.
class LastWalk : public ::testing::Test, public ::testing::WithParamInterface<Place> {
protected:
    LastWalk()
    {
        // Links count as opened without a browser being started, so the walk stays within the
        // client.
        browser::setOpener([](const QString&) { return true; });
        // A failure is recorded but doesn't end the walk, so later errors are still reported.
        UncaughtErrors::setHook([](const std::exception& error) { ADD_FAILURE() << error.what(); });
    }
    ~LastWalk() override
    {
        UncaughtErrors::setHook({});
        browser::setOpener({});
    }

    static int seed()
    {
        // When shuffling, GoogleTest picks a new seed for each repetition, and its own value has
        // to be asked for. Otherwise the flag counts, which is 0 unless given.
        return GTEST_FLAG_GET(shuffle) ? ::testing::UnitTest::GetInstance()->random_seed()
                                       : GTEST_FLAG_GET(random_seed);
    }

    /// Rather what wasn't tapped yet.
    void tapSomething()
    {
        if (_random() % 15 == 0)
            return pressBack();
        std::vector<std::shared_ptr<Node>> found;
        collect(*client.stage, found);
        // Taps are counted by name and place on the stage, not by node: a button rebuilt in the
        // same spot keeps its count, one that has moved starts at 0.
        const auto tapsOf = [this](const std::shared_ptr<Node>& node) { return _taps[describe(*node)]; };
        int fewest = std::numeric_limits<int>::max();
        for (const auto& node : found)
            fewest = std::min(fewest, tapsOf(node));
        // Of three nodes tapped 2, 0 and 0 times only the last two stay to choose from.
        std::erase_if(found, [&](const auto& node) { return tapsOf(node) > fewest; });
        // choose() divides by the number of nodes and must not get an empty list.
        if (found.empty())
            return;
        const auto chosen = choose(found);
        // Counted before the tap, which may move the node and so change the description it is
        // counted by.
        ++_taps[describe(*chosen)];
        tap(*chosen);
        // The pointer keeps the field alive even if the tap has taken it off the stage.
        if (const auto input = std::dynamic_pointer_cast<QZTextInput>(chosen))
            input->setText(u"Maria"_s);
    }

    /// Sometimes too short for what the tap began.
    void pause() { letPass(static_cast<int>(1 + _random() % 100)); }

    /// As somebody who has had enough.
    void stepBack()
    {
        // A question comes first, as it has to be answered before anything below it can react.
        if (Client::asks()) {
            tell(u"answer"_s);
            return client.answer();
        }
        // The null entry keeps the list from being empty, so choose() may be called even when no
        // button is within reach.
        std::vector<std::shared_ptr<Node>> ways{nullptr};  // the back key
        for (const auto& skin :
             {SkinConst::CloseButtonSkin(), SkinConst::CancelButtonSkin(), SkinConst::MenuButtonSkin()}) {
            const auto button = findSkin(Client::shown(), skin);
            if (button && canBeTouched(*button))
                ways.push_back(button);
        }
        if (const auto& chosen = choose(ways))
            return tap(*chosen);
        pressBack();
    }

    // The menu is told by its key button, and that must be open to touch: a window still lying
    // over it means the way isn't finished.
    [[nodiscard]] bool isAtMenu() const
    {
        const auto button = findSkin(Client::shown(), Client::keyButton());
        return button && canBeTouched(*button);
    }

    /// At once: nobody else could tell the way when the process ends here.
    static void tell(const QString& step) { std::cout << "  " << step.toStdString() << std::endl; }

    Guest client;

private:
    // The list must not be empty. The result refers into it and lives no longer than it does.
    const std::shared_ptr<Node>& choose(const std::vector<std::shared_ptr<Node>>& nodes)
    {
        return nodes[_random() % nodes.size()];
    }

    static QString describe(const Node& node)
    {
        const QPoint middle = node.toStage(node.bounds().center()).toPoint();
        return u"%1 at %2,%3"_s.arg(nameOf(node)).arg(middle.x()).arg(middle.y());
    }

    void pressBack()
    {
        tell(u"back key"_s);
        client.pressBack();
    }

    void tap(const Node& node) const
    {
        tell(describe(node));
        client.tap(node);
    }

    // The node's middle has to lie on the stage, and what is uppermost there has to be the node or
    // something within it. Covered edges don't matter.
    [[nodiscard]] bool canBeTouched(const Node& node) const
    {
        const QRectF bounds = node.bounds();
        const QPointF middle = node.toStage(bounds.center());
        if (bounds.isEmpty() || !QRectF(0, 0, client.stage->width(), client.stage->height()).contains(middle))
            return false;
        const auto touched = client.stage->nodeAt(middle);
        return touched && node.contains(touched.get());
    }

    // Skipping a child skips what is below it too. A listening parent and its listening child may
    // both be found.
    void collect(const Node& parent, std::vector<std::shared_ptr<Node>>& found) const
    {
        for (int i = 0; i < parent.childCount(); ++i) {
            const auto child = parent.childAt(i);
            if (!child->isVisible() || std::dynamic_pointer_cast<TextField>(child))  // their owners hear for them
                continue;
            const bool listens =
                child->hasEventListener(PointerEvent::click) || child->hasEventListener(PointerEvent::press);
            if (listens && canBeTouched(*child))
                found.push_back(child);
            collect(*child, found);
        }
    }

    // GoogleTest makes a new fixture for each test, so each place starts from the same seed within
    // one run.
    std::mt19937 _random{static_cast<unsigned>(seed())};
    std::map<QString, int> _taps;
};

TEST_P(LastWalk, leadsBackToTheMenu)
{
    std::cout << GetParam().name << ", seed " << seed() << std::endl;
    GetParam().enter(client);
    letPass(400);
    for (int taps = 0; taps < 40; ++taps) {
        tapSomething();
        pause();
    }
    tell(u"and back:"_s);
    constexpr int fewSteps = 12;
    // Goes on as soon as the menu is there, or after half a second. The result of the wait can be
    // dropped because the loop's condition asks again.
    for (int steps = 0; steps < fewSteps && !isAtMenu(); ++steps) {
        stepBack();
        (void)waitFor([this] { return isAtMenu(); }, 500);
    }
    EXPECT_TRUE(isAtMenu());
}

// Makes one test for each place, numbered from 0 in the table's order:
// From/LastWalk.leadsBackToTheMenu/7 starts in the live room.
INSTANTIATE_TEST_SUITE_P(From, LastWalk, ::testing::ValuesIn(places));

}  // namespace
}  // namespace aulivo::testing
