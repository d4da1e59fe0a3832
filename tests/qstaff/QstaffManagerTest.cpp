/*
 * Feeds rows of key taps and pauses to the manager and writes down which events it sends. Each row
 * gets a manager of its own, so no half-entered row carries over to the next case.
 */
#include "qstaff/QstaffManager.h"

#include <gtest/gtest.h>

#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// "L" and "R" are taps, a number is a pause of so many milliseconds.
QString newsAfter(const std::vector<int>& secret, const QString& row)
{
    const auto manager = make<QstaffManager>();
    const testing::Heard heard(*manager, {QstaffDialogManagerEvent::DID_AUTH});
    manager->setUnlockKeys(secret);
    for (const QString& step : row.split(u' ')) {
        if (step == u"L" || step == u"R")
            manager->authUnlockKey(step == u"L" ? 37 : 39);
        else
            letPass(step.toDouble());
    }
    return heard.join(u' ');
}

TEST(QstaffManager, opensToTheWholeRowOfTapsOnly)
{
    // The limit holds between two taps, not for the whole row: two pauses of 490 ms still open it,
    // a single one of 500 ms begins the row anew.
    const struct {
        const char* row;
        const char* news;
    } cases[] = {
        {"L R R", "didAuth"},
        {"L 490 R 490 R", "didAuth"},
        {"L R R L R R", "didAuth didAuth"},
        {"5000 L R R", "didAuth"},
        {"L R 500 R", ""},
        {"L R 500 R L R R", "didAuth"},
        {"L L R R", ""},  // the second tap is wrong, and begins nothing
        {"L L L R R", "didAuth"},
        {"R R L", ""},
    };
    for (const auto& [row, news] : cases)
        EXPECT_EQ(newsAfter({37, 39, 39}, row), QString(news)) << row;
}

TEST(QstaffManager, staysShutWithoutASecret)
{
    // An empty secret must not count as already entered, whatever is tapped.
    EXPECT_EQ(newsAfter({}, "L R L L R R L"), QString());
}

TEST(QstaffManager, updatesOnceASecondWhileItIsWatched)
{
    const auto manager = make<QstaffManager>();
    const testing::Heard heard(*manager, {QstaffDialogManagerEvent::DID_UPDATE});
    letPass(3000);
    manager->activate();
    letPass(3000);
    manager->deactivate();
    letPass(3000);
    // Of the nine seconds only the middle three are watched, which makes three updates.
    EXPECT_EQ(heard.size(), 3);
}

}  // namespace
}  // namespace aulivo
