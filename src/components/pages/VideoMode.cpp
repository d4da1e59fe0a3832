/*
 * Shows the main video alone across the page, or both videos side by side in equal halves while
 * there is a speaker. `layout` asks `_hasSpeaker` each time, so it has to run again when the
 * answer changes.
 */
#include "components/pages/VideoMode.h"

#include "components/video/UserSeatComponent.h"
#include "ui/parts.h"

namespace aulivo {

void VideoMode::initialize()
{
    ModeChangeableBaseMode::initialize();
    // The main video is added last and so lies above the other one.
    for (const Seat& seat : {_subVideo, _mainVideo}) {
        seat->setFilters({parts::shadow()});
        addChild(seat);
    }
    layout();
}

void VideoMode::setButtonColumn(QSizeF size)
{
    if (std::exchange(_buttonColumn, size) != size)
        layout();
}

void VideoMode::layout()
{
    ModeChangeableBaseMode::layout();
    // The button column is at the right edge, so only the rightmost visible video has to make room
    // for it; with a speaker, the main video's allowance is taken back.
    const bool hasSpeaker = _hasSpeaker();
    const double mainWidth = hasSpeaker ? width() / 2 : width();
    (hasSpeaker ? _subVideo : _mainVideo)->setButtonColumn(_buttonColumn);
    if (hasSpeaker)
        _mainVideo->setButtonColumn(QSizeF(0, 0));
    _mainVideo->setSize(mainWidth, height());
    _subVideo->setPosition(mainWidth, 0);
    _subVideo->setSize(width() - mainWidth, hasSpeaker ? height() : 0);
    if (_subVideo->isVisible() != hasSpeaker)
        _subVideo->setVisible(hasSpeaker);
}

void VideoMode::destroy()
{
    _mainVideo->destroy();
    _subVideo->destroy();
    ModeChangeableBaseMode::destroy();
}

}  // namespace aulivo
