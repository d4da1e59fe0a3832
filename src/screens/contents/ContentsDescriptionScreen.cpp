/*
 * Builds a page about one content and places its parts from top to bottom. initialize() asks the
 * derived class for the texts and puts title and description in scroll panels of their own.
 * layout() first wraps the texts, because the height each one then has decides where the next part
 * goes and how much of the title can be seen.
 */
#include "screens/contents/ContentsDescriptionScreen.h"

#include "app/Aulivo.h"
#include "app/InvokeDataManager.h"
#include "app/localData/LocalDataManager.h"
#include "app/parts.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

ContentsDescriptionScreen::ContentsDescriptionScreen()
    : HeaderScreen(
          {.title = Text::LABEL_HEADER_CONTENTS_DETAILED, .rightButtonVisible = true, .leftButtonVisible = true})
{
}

void ContentsDescriptionScreen::initialize()
{
    HeaderScreen::initialize();
    setBackground(palette::page);

    QZContainer& body = *mainContainer();
    _typeIcon = parts::addPicture(body, titleIconSkinClassSet());
    // The label sits in a component of its own, which the scroll panel moves as its content.
    const auto title = make<Component>();
    _contentsTitleLabel = parts::addLabel(*title, boldText(24, 0x2F4C8C), titleStr());
    _titleScroller = parts::addScrollPanel(body, title, palette::page);
    _contentsSubTitleLabel = parts::addLabel(body, boldText(14, 0x444444), subTitleStr());
    _startButton = parts::addButton(body, startButtonSkin(), {this, &ContentsDescriptionScreen::onClickStartButton});

    _descContainer = make<QZContainer>();
    _descContainer->setBackgroundVisible(false);
    // "a\r\nb" becomes "a\nb", so a pair counts as one line break.
    _descLabel = parts::addLabel(*_descContainer, boldText(16, 0x666666), descriptionStr().replace(u"\r\n"_s, u"\n"_s));
    _descScroller = parts::addScrollPanel(body, _descContainer);
    for (const auto& label : {_contentsTitleLabel, _contentsSubTitleLabel, _descLabel})
        label->setPointerEnabled(false);
}

SkinClassSet ContentsDescriptionScreen::titleIconSkinClassSet() const
{
    return SkinConst::OndemandIconSkin();
}

SkinClassSet ContentsDescriptionScreen::startButtonSkin() const
{
    return SkinConst::DetailViewingButtonSkin();
}

// The ways out

void ContentsDescriptionScreen::onClickStartButton()
{
    replaceScreen(nextScreen());
}

void ContentsDescriptionScreen::onClickRightButton()
{
    goToMainScreen();
}

// Drops the invoke data, whichever way is taken. An account's list comes first, then a history
// that isn't empty, and the main menu is what remains.
void ContentsDescriptionScreen::gotoPrevScreen()
{
    InvokeDataManager::forget();
    const auto root = Aulivo::rootScreen();
    if (root->services().isLoggedIn())
        replaceScreen(root->services().accountContentsScreen());
    else if (!LocalDataManager::getInstance()->getContentsList(1).empty())
        replaceScreen(root->contentsHistoryScreen());
    else
        goToMainScreen();
}

void ContentsDescriptionScreen::layout()
{
    HeaderScreen::layout();
    // _descScroller is the last part initialize() makes, so once it is set the others exist too.
    if (!_descScroller || width() <= 0)
        return;
    const double margin = optimizeSize(23);
    const double titleLeft = margin + _typeIcon->width() + optimizeSize(10);
    _contentsSubTitleLabel->wrapWithin(width() - 2 * margin);
    _contentsTitleLabel->wrapWithin(width() - titleLeft - margin);
    // The texts must be wrapped by now, since their heights are used here. If optimizeSize()
    // changed nothing, a subtitle of 20, a button of 40 and a container of 400 would give
    // underTitle 13 + 20 + 23 = 56 and room 400 - 23 - 56 - 40 - 23 = 258. A title of 60 is then
    // shown whole, one of 300 is cut to 258 and scrolls.
    const double underTitle = optimizeSize(13) + _contentsSubTitleLabel->height() + margin;
    const double room = containerHeight() - margin - underTitle - _startButton->height() - margin;
    _titleScroller->setPosition(titleLeft, margin);
    _titleScroller->setSize(width() - titleLeft - margin,
                            std::min(_titleScroller->getScrollContent()->bounds().bottom(), room));
    _titleScroller->update();
    // Centres the icon on the visible part of the title, so the panel needs its size first.
    _typeIcon->setPosition(margin, margin + (_titleScroller->height() - _typeIcon->height()) / 2);

    _contentsSubTitleLabel->setPosition(margin, margin + _titleScroller->height() + optimizeSize(13));
    const double top = _contentsSubTitleLabel->y() + _contentsSubTitleLabel->height() + margin;
    _startButton->setPosition(width() - margin - _startButton->width(), top);

    // 51 is the margin of 23 on both sides and a gap of 5 before the button. Unscaled, with a
    // width of 400 and a button of 100, the text takes 249 and ends at 272, and the button begins
    // at 277.
    const double textWidth = width() - optimizeSize(51) - _startButton->width();
    _descLabel->wrapWithin(textWidth);
    _descContainer->setSize(textWidth, _descLabel->height() + optimizeSize(5));
    _descScroller->setPosition(margin, top);
    // Where nothing is left below the top, the height is 0 and not negative.
    _descScroller->setSize(textWidth, std::max(0.0, containerHeight() - top));
    _descScroller->update();
}

}  // namespace aulivo
