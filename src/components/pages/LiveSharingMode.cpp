/*
 * Puts the shared desktop's seat on a page and follows the seat's stream events with a flag, false
 * until the first stream plays, from which isShowTarget answers.
 */
#include "components/pages/LiveSharingMode.h"

#include "components/video/LiveSharingSeatComponent.h"
#include "ui/parts.h"

namespace aulivo {

LiveSharingMode::LiveSharingMode() : SingleViewMode(make<LiveSharingSeatComponent>()) {}

void LiveSharingMode::initialize()
{
    SingleViewMode::initialize();
    view()->setFilters({parts::shadow()});
    view()->addEventListener(VideoComponentModelEvent::DID_PLAY_STREAM, {this, [this] { _isSharing = true; }});
    view()->addEventListener(VideoComponentModelEvent::DID_STOP_STREAM, {this, [this] { _isSharing = false; }});
}

}  // namespace aulivo
