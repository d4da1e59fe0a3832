/*
 * Builds a title bar, a thin line beneath it and a container for the rest of the screen, then
 * places them on each layout. Both buttons are made even if hidden, so a derived screen can show
 * one later, whereas the title label exists only for a title that isn't empty. Derived screens
 * must run this initialize() before they use the container or the buttons.
 */
#include "screens/HeaderScreen.h"

#include "app/parts.h"
#include "ui/QZMobileUtil.h"
#include "ui/fitTitle.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

std::shared_ptr<QZContainer> createArea(QRgb colour)
{
    auto area = make<QZContainer>();
    area->containment = Containment::Uncontained;
    area->setBackground(colour);
    return area;
}

}  // namespace

void HeaderScreen::initialize()
{
    AbstractMobileScreen::initialize();
    _titleBarContent = createArea(0xFFFFFF);
    _titleBarContentLine = createArea(0xC0C0C0);
    _mainContainer = make<QZContainer>();
    _mainContainer->containment = Containment::Uncontained;
    _mainContainer->setAutoScrollSize(false);
    for (const auto& part : {_mainContainer, _titleBarContent, _titleBarContentLine})
        addChild(part);

    if (!_header.title.isEmpty())
        _titleLabel = parts::addLabel(*_titleBarContent, QZMobileUtil::boldText(18), _header.title);
    _rightButton =
        parts::addButton(*_titleBarContent, _header.rightButtonSkinClass.value_or(SkinConst::MenuButtonSkin()),
                         {this, &HeaderScreen::onClickRightButton});
    _rightButton->setVisible(_header.rightButtonVisible);
    _leftButton =
        parts::addButton(*_titleBarContent, _header.leftButtonSkinClass.value_or(SkinConst::PageBackButtonSkin()),
                         {this, &HeaderScreen::onClickLeftButton});
    _leftButton->setVisible(_header.leftButtonVisible);
}

// Measured from the lower edge of the line, so the line must exist and have been placed. With a
// height of 600, a bar of 48 and a line of 1, this gives 551.
double HeaderScreen::containerHeight() const
{
    return height() - _titleBarContentLine->y() - _titleBarContentLine->height();
}

void HeaderScreen::layout()
{
    AbstractMobileScreen::layout();
    // A layout can come before initialize() has finished. The left button is made last, so once it
    // is there the other parts are too.
    if (!_leftButton)
        return;
    _titleBarContent->setSize(width(), optimizeSize(48));
    // On small scales the line would shrink below one unit and might vanish.
    _titleBarContentLine->setSize(width(), std::max(1.0, optimizeSize(1)));
    _titleBarContentLine->setY(_titleBarContent->height());

    const auto middle = [this](const Component& part) { return (_titleBarContent->height() - part.height()) / 2; };
    const double gap = optimizeSize(4);
    _rightButton->setPosition(width() - _rightButton->width() - gap, middle(*_rightButton));
    _leftButton->setPosition(gap, middle(*_leftButton));
    if (_titleLabel) {
        // A hidden button gives its room to the title. With a width of 320, a gap of 4, no visible
        // buttons and nothing beside the title, the title may run from 4 to 316.
        const double from = _leftButton->isVisible() ? _leftButton->x() + _leftButton->width() : 0;
        const double to = _rightButton->isVisible() ? _rightButton->x() : width();
        fitTitle(*_titleLabel, {0, 0, width(), _titleBarContent->height()}, from + gap, to - gap - widthBesideTitle());
    }

    // Equals the lower edge of the line, so the container starts right beneath it.
    _mainContainer->setY(height() - containerHeight());
    _mainContainer->setSize(width(), containerHeight());
}

void HeaderScreen::destroy()
{
    _rightButton->destroy();
    _leftButton->destroy();
    _mainContainer->removeAllChildren();
    AbstractMobileScreen::destroy();
}

}  // namespace aulivo
