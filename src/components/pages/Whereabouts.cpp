/*
 * Works out the layout from the user's own place and the shows that have called since, in the
 * order of their calls. Nothing is saved when a show begins, so ending one, even out of turn,
 * simply drops it from the calculation.
 */
#include "components/pages/Whereabouts.h"

#include <numeric>

#include "components/pages/LayoutPlayModeManager.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

namespace {

/// On phones.
int pageOf(Whereabouts::Show show)
{
    switch (show) {
    case Whereabouts::Show::Desktop: return Layouts::MAX_SHARING_LAYOUT;
    case Whereabouts::Show::Movie: return Layouts::MAX_WB_LAYOUT;
    case Whereabouts::Show::OwnSpeech: break;
    }
    return Layouts::MAX_VIDEO_LAYOUT;
}

}  // namespace

int Whereabouts::layout() const
{
    // On a tablet with the own place MAX_VIDEO_LAYOUT, a movie leads to MAX_WB_AND_SHARING_LAYOUT
    // and own speech after it to DEFAULT_LAYOUT. If the movie ends first, speech alone leaves
    // MAX_VIDEO_LAYOUT. On phones the last show decides.
    return std::accumulate(_visited.begin(), _visited.end(), _own,
                           [this](int present, Show show) { return layoutFor(show, present); });
}

/// Tablets keep the present one if it has a place for the show.
int Whereabouts::layoutFor(Show show, int present) const
{
    if (_device == Device::Phone)
        return pageOf(show);
    if (show == Show::OwnSpeech)
        return present == Layouts::MAX_WB_AND_SHARING_LAYOUT ? Layouts::DEFAULT_LAYOUT : present;
    return present == Layouts::MAX_VIDEO_LAYOUT ? Layouts::MAX_WB_AND_SHARING_LAYOUT : present;
}

void Whereabouts::choose(int layout)
{
    _own = layout;
    _visited.clear();
}

void Whereabouts::turnTo(int layout)
{
    // Turning to where one already is must not choose it, or the visits would be forgotten.
    if (layout == this->layout())
        return;
    if (_device == Device::Phone && layout == Layouts::MAX_SHARING_LAYOUT)
        call(Show::Desktop);
    else
        choose(layout);
}

void Whereabouts::call(Show show)
{
    // A show that calls again moves to the end instead of being listed twice.
    end(show);
    _visited.push_back(show);
}

void Whereabouts::end(Show show)
{
    std::erase(_visited, show);
}

}  // namespace aulivo
