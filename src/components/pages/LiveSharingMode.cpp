#include "components/pages/LiveSharingMode.h"

#include "components/video/LiveSharingSeatComponent.h"
#include "ui/parts.h"

namespace aulivo {

void LiveSharingMode::initialize()
{
    ModeChangeableBaseMode::initialize();
    _sharingVideo = make<LiveSharingSeatComponent>();
    _sharingVideo->setFilters({parts::shadow()});
    _sharingVideo->addEventListener(VideoComponentModelEvent::DID_PLAY_STREAM, {this, [this] { _isSharing = true; }});
    _sharingVideo->addEventListener(VideoComponentModelEvent::DID_STOP_STREAM, {this, [this] { _isSharing = false; }});
    addChild(_sharingVideo);
}

void LiveSharingMode::layout()
{
    ModeChangeableBaseMode::layout();
    if (_sharingVideo)
        _sharingVideo->setSize(width(), height());
}

void LiveSharingMode::destroy()
{
    _sharingVideo->destroy();
    ModeChangeableBaseMode::destroy();
}

}  // namespace aulivo
