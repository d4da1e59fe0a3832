#include "components/pages/Whereabouts.h"

#include <gtest/gtest.h>

#include "components/pages/LayoutPlayModeManager.h"

namespace aulivo {
namespace {

using Device = Whereabouts::Device;
using Show = Whereabouts::Show;

/// What happens, step by step: "+m" and "-m": a movie begins and ends; "+d" and "-d": so does a desktop, "+s" and "-s":
/// the user's own speech; a letter: the user turns there; with "!": the hosts want that. Then where the user is after
/// each.
struct Course {
    Device device;
    const char* events;
    const char* seen;
};

void PrintTo(const Course& course, std::ostream* out)
{
    *out << course.events;
}

/// "v": the people; "b": the board, or the movie that plays over it; "d": the desktop; "c": the chat; "a": on tablets
/// all of it.
const QString letters = QStringLiteral(" avBbc?d");

class WhereaboutsTest : public ::testing::TestWithParam<Course> {};

TEST_P(WhereaboutsTest, leadsToWhatPlaysAndBack)
{
    const auto& [device, events, seen] = GetParam();
    Whereabouts whereabouts(device);
    whereabouts.choose(LayoutPlayModeManager::MAX_VIDEO_LAYOUT);
    QStringList places;
    for (const QString& event : QString::fromLatin1(events).split(u' ')) {
        const Show show = event.back() == u'm' ? Show::Movie : event.back() == u's' ? Show::OwnSpeech : Show::Desktop;
        const int layout = static_cast<int>(letters.indexOf(event.back()));
        if (event[0] == u'+')
            whereabouts.call(show);
        else if (event[0] == u'-')
            whereabouts.end(show);
        else if (event[0] == u'!')
            whereabouts.choose(layout);
        else
            whereabouts.turnTo(layout);
        places += letters[whereabouts.layout()];
    }
    EXPECT_EQ(places.join(u' '), QString::fromLatin1(seen));
}

constexpr auto phone = Device::Phone;
constexpr auto tablet = Device::Tablet;

INSTANTIATE_TEST_SUITE_P(Orders, WhereaboutsTest,
                         ::testing::Values(
                             // One show
                             Course{phone, "+m -m +d -d", "b v d v"}, Course{phone, "+d +d -d", "d d v"},
                             Course{phone, "b +m -m +d -d", "b b b d b"},
                             // Two, in each order
                             Course{phone, "+d +m -d -m", "d b b v"}, Course{phone, "+d +m -m -d", "d b d v"},
                             Course{phone, "+m +d +m -m -d", "b d b d v"}, Course{phone, "+m +d -m -d", "b d d v"},
                             // The user goes elsewhere, and comes back to look
                             Course{phone, "+m c -m", "b c c"}, Course{phone, "+m c b -m", "b c b b"},
                             Course{phone, "+d c d -d", "d c d c"}, Course{phone, "+d b -d", "d b b"},
                             Course{phone, "+d c +d -d", "d c d c"}, Course{phone, "+d +m d -d -m", "d b d b v"},
                             Course{phone, "+d +m c b -m -d", "d b c b b b"}, Course{phone, "+d c +m -m", "d c b c"},
                             // A desktop that calls nobody
                             Course{phone, "d +m -m -d", "d b d v"}, Course{phone, "d +m -d -m", "d b b v"},
                             Course{phone, "d c +m -m", "d c b c"},
                             // The hosts' wishes
                             Course{phone, "+m !b -m", "b b b"}, Course{phone, "+d !c -d", "d c c"},
                             Course{phone, "+m c !v -m", "b c v v"},
                             // Who speaks sees the people
                             Course{phone, "!b +s -s", "b v b"}, Course{phone, "!b +s +m -m -s", "b v b v b"},
                             Course{phone, "+m +s -s -m", "b v b v"}, Course{phone, "!b +s !c -s", "b v c c"},
                             Course{phone, "+d !b +s -s", "d b v b"}, Course{tablet, "+s -s", "v v"},
                             Course{tablet, "!B +s +m -m -s", "B a a a B"}, Course{tablet, "+m +s -s -m", "B a B v"},
                             // Tablets have room for both, except among the people
                             Course{tablet, "+d +m -d -m", "B B B v"}, Course{tablet, "+d +d -d", "B B v"},
                             Course{tablet, "a +m -m", "a a a"}, Course{tablet, "+m a v -m", "B a v v"},
                             Course{tablet, "+m a v B -m", "B a v B B"}, Course{tablet, "+m v +m -m", "B v B v"},
                             Course{tablet, "+m !B -m", "B B B"}, Course{tablet, "+d !a !v -d", "B a v v"}));

}  // namespace
}  // namespace aulivo
