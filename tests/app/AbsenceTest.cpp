/*
 * Drives the absence through up to 2000 random events and checks after each that it agrees with a
 * small model of the rules. The random numbers start from the default seed, so each run tells the
 * same story. The loop stops at the first failure, and the story printed with it ends at the step
 * that broke the rule. It runs once as a phone and once as a desktop.
 */
#include "app/Absence.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

#include "core/DeviceTypeUtils.h"
#include "runtime/platform/Presence.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using Pursuit = Absence::Pursuit;
using Sign = Presence::Sign;

/// In any order, beside what must be so.
class AbsenceOn : public ::testing::TestWithParam<const char*> {
protected:
    AbsenceOn()
    {
        DeviceTypeUtils::setSmartPhone(isPhone);
        absence->addEventListener(Absence::deactivate, [this] { isInBackground = true; });
        absence->addEventListener(Absence::activate, [this] { isInBackground = false; });
    }

    const bool isPhone = GetParam() == std::string("phone");
    const std::shared_ptr<Absence> absence = Absence::getInstance();
    bool isInBackground = false;
};

TEST_P(AbsenceOn, endsOnlyWhatNeedsItsUser)
{
    std::set<Sign> signs;
    std::map<Pursuit, std::shared_ptr<void>> pursuits;
    bool mustBeInBackground = false;
    bool isLockNew = false;  // so a press may come from before it
    std::minstd_rand random;
    QStringList story;
    for (int step = 0; step < 2000 && !HasFailure(); ++step) {
        const auto happens = random() % 9;
        // Numbers up to Hidden turn a sign on or off, and 4 to 6 have branches of their own. The
        // rest, and 6 while there is no lock, begin or end a pursuit.
        if (const auto sign = static_cast<Sign>(happens); sign <= Sign::Hidden) {
            const bool comes = signs.erase(sign) == 0;
            if (comes)
                signs.insert(sign);
            Presence::getInstance()->set(sign, comes);
            isLockNew = isLockNew || (sign == Sign::Locked && comes);
            story += u"%1 sign %2"_s.arg(comes ? u'+' : u'-').arg(static_cast<int>(sign));
        } else if (happens == 4) {
            testing::letPass(3000);
            isLockNew = false;
            story += u"a while"_s;
        } else if (happens == 5) {
            Presence::getInstance()->windowIsUsed();
            // A press takes the lock away, unless "a while" of 3000 ms has yet to pass since the
            // lock came.
            if (!isLockNew)
                signs.erase(Sign::Locked);
            story += u"a press"_s;
        } else if (happens == 6 && signs.contains(Sign::Locked)) {
            Presence::getInstance()->set(Sign::Locked, true);
            isLockNew = true;
            story += u"another lock"_s;
        } else {
            const auto pursuit = random() % 2 == 0 ? Pursuit::OwnTurn : Pursuit::Recording;
            auto& held = pursuits[pursuit];
            // The handle stands for the pursuit: letting go of it ends the pursuit.
            held = held ? nullptr : absence->begin(pursuit);
            story += u"%1 pursuit %2"_s.arg(held ? u'+' : u'-').arg(static_cast<int>(pursuit));
        }
        testing::letPass(0);

        // On a desktop a lock alone changes nothing. If a recording begins under it, the
        // background follows and stays after the recording ends, until the lock goes. Hidden
        // counts neither here nor for isUnattended().
        const bool needsUser = isPhone || pursuits[Pursuit::OwnTurn] || pursuits[Pursuit::Recording];
        if (signs.contains(Sign::Asleep) || signs.contains(Sign::Elsewhere))
            mustBeInBackground = true;
        else if (!signs.contains(Sign::Locked))
            mustBeInBackground = false;
        else if (needsUser)
            mustBeInBackground = true;  // else as before: who has left comes back with the user
        EXPECT_EQ(isInBackground, mustBeInBackground) << story.join(u", ").toStdString();
        EXPECT_EQ(absence->isUnattended(),
                  signs.contains(Sign::Locked) || signs.contains(Sign::Asleep) || signs.contains(Sign::Elsewhere));
    }
}

INSTANTIATE_TEST_SUITE_P(, AbsenceOn, ::testing::Values("phone", "desktop"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
}  // namespace aulivo
