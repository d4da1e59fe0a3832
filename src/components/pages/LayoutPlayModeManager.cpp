/*
 * Keeps the current layout and tells listeners when it is set. A table with one row for each
 * layout holds the event to announce and which video views exist, and both the setter and the
 * queries read it. A change sends the layout's own event and then DID_UPDATE_LAYOUT; setting the
 * same layout again sends only DONT_UPDATE_LAYOUT.
 */
#include "components/pages/LayoutPlayModeManager.h"

#include "components/pages/LayoutPlayModeManagerEvent.h"

namespace aulivo {
namespace {

using Told = LayoutPlayModeManagerEvent;

struct Views {
    QString announcement;
    bool user = false;
    bool sharing = false;
    bool movie = false;
};

const Views& viewsOf(int layout)
{
    static const Views all[] = {
        {Told::DID_UPDATE_LAYOUT_DEFAULT, true, true, true},
        {Told::DID_UPDATE_LAYOUT_MAX_VIDEO, true, false, false},
        {Told::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING, false, true, true},
        {Told::DID_UPDATE_LAYOUT_MAX_WB, false, false, true},
        {Told::DID_UPDATE_LAYOUT_MAX_CHAT, false, false, false},
        {Told::DID_UPDATE_LAYOUT_MAX_BANNER, false, false, false},
        {Told::DID_UPDATE_LAYOUT_MAX_SHARING, false, true, false},
        {Told::DID_UPDATE_LAYOUT_MAX_DESCRIPTION, false, false, false},
    };
    // The rows have to stand in the order of the layout numbers: the one two above DEFAULT_LAYOUT
    // reads the third row.
    return all[layout - LayoutPlayModeManager::DEFAULT_LAYOUT];
}

}  // namespace

void LayoutPlayModeManager::setCurrentLayout(int layout)
{
    // A number out of range changes nothing and sends no event, so it does not become an index
    // into the table.
    if (layout < DEFAULT_LAYOUT || layout > MAX_DESCRIPTION_LAYOUT)
        return;
    // The new layout is stored before anyone is told, so a listener that asks for the views gets
    // the new answer.
    const bool isSame = std::exchange(_currentLayout, layout) == layout;
    const auto tell = [&](const QString& type) { dispatchEvent(make<Told>(type, layout, viewsOf(layout).user)); };
    if (isSame)
        return tell(Told::DONT_UPDATE_LAYOUT);
    tell(viewsOf(layout).announcement);
    tell(Told::DID_UPDATE_LAYOUT);
}

bool LayoutPlayModeManager::isExistUserVideoView() const
{
    return viewsOf(_currentLayout).user;
}

bool LayoutPlayModeManager::isExistSharingVideoView() const
{
    return viewsOf(_currentLayout).sharing;
}

bool LayoutPlayModeManager::isExistMovieVideoView() const
{
    return viewsOf(_currentLayout).movie;
}

}  // namespace aulivo
