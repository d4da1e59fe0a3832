#include "components/pages/Whereabouts.h"

#include "components/pages/LayoutPlayModeManager.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

int Whereabouts::layout() const
{
    return _isWatching && !_playing.empty() ? layoutOf(_playing.back().show) : _own;
}

int Whereabouts::layoutOf(Show show) const
{
    if (_device == Device::Phone)
        return show == Show::Movie ? Layouts::MAX_WB_LAYOUT : Layouts::MAX_SHARING_LAYOUT;
    return _own == Layouts::MAX_VIDEO_LAYOUT ? Layouts::MAX_WB_AND_SHARING_LAYOUT : _own;  // the others show both
}

void Whereabouts::choose(int layout)
{
    _own = layout;
    _isWatching = false;
}

void Whereabouts::turnTo(int layout)
{
    if (layout == this->layout())
        return;
    if (_device == Device::Phone) {
        if (layout == Layouts::MAX_SHARING_LAYOUT)
            return watch(Show::Desktop, false);
        if (layout == Layouts::MAX_WB_LAYOUT && find(Show::Movie) != _playing.end())
            return watch(Show::Movie, false);
    }
    choose(layout);
    std::erase_if(_playing, [](const Playing& playing) { return !playing.hasCalled; });
}

void Whereabouts::watch(Show show, bool hasCalled)
{
    const auto known = find(show);
    const bool calls = hasCalled || (known != _playing.end() && known->hasCalled);
    end(show);
    _playing.push_back({show, calls});
    _isWatching = true;
}

void Whereabouts::end(Show show)
{
    std::erase_if(_playing, [show](const Playing& playing) { return playing.show == show; });
}

std::vector<Whereabouts::Playing>::const_iterator Whereabouts::find(Show show) const
{
    return std::ranges::find(_playing, show, &Playing::show);
}

}  // namespace aulivo
