#include "screens/HeaderScreen.h"

#include "app/parts.h"
#include "ui/QZMobileUtil.h"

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

double HeaderScreen::containerHeight() const
{
    return height() - _titleBarContentLine->y() - _titleBarContentLine->height();
}

void HeaderScreen::layout()
{
    AbstractMobileScreen::layout();
    if (!_leftButton)
        return;
    _titleBarContent->setSize(width(), optimizeSize(48));
    _titleBarContentLine->setSize(width(), std::max(1.0, optimizeSize(1)));
    _titleBarContentLine->setY(_titleBarContent->height());

    const auto middle = [this](const Component& part) { return (_titleBarContent->height() - part.height()) / 2; };
    if (_titleLabel)
        _titleLabel->setPosition((width() - _titleLabel->width()) / 2, middle(*_titleLabel));
    _rightButton->setPosition(width() - _rightButton->width() - optimizeSize(4), middle(*_rightButton));
    _leftButton->setPosition(optimizeSize(4), middle(*_leftButton));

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
