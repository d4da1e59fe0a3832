/*
 * Shows one content of the account and starts it when the button is tapped. The content is the one
 * selected in QidContentsManager when the screen is made, so a later selection doesn't change what
 * is shown. initialize() makes the spinner first and then the starter, which receives it together
 * with goToNewList() as its callback. From then on the starter is asked before going back and is
 * stopped when the screen leaves the stack.
 */
#include "account/contents/QidContentsDescriptionScreen.h"

#include "account/QidHideSpinner.h"
#include "account/contents/QidContentsManager.h"
#include "account/contents/QidContentsStarter.h"
#include "account/contents/QidListScreen.h"
#include "app/MobileLanguageManager.h"
#include "screens/replaceScreen.h"
#include "skins/SkinConst.h"

namespace aulivo {

QidContentsDescriptionScreen::QidContentsDescriptionScreen()
    : _content(QidContentsManager::getInstance()->selectedContentsData)
{
}

void QidContentsDescriptionScreen::initialize()
{
    ContentsDescriptionScreen::initialize();
    _spinner = make<QidHideSpinner>();
    // Hidden before it is added, so the screen doesn't open covered.
    _spinner->hide();
    mainContainer()->addChild(_spinner);
    _starter =
        make<QidContentsStarter>(*this, _spinner, Callback<void()>(this, &QidContentsDescriptionScreen::goToNewList));
}

QString QidContentsDescriptionScreen::subTitleStr() const
{
    const Text caption =
        _content->isLive() ? "LABEL_QID_LIVE_PUBLIC_DURATION"_text : "LABEL_QID_ONDEMAND_PUBLIC_DURATION"_text;
    return MobileLanguageManager::getValue(caption) + u' ' + _content->duration;
}

SkinClassSet QidContentsDescriptionScreen::startButtonSkin() const
{
    // A content that isn't a seminar opens in the browser, and its button looks different to show
    // that.
    return _content->isSeminar() ? SkinConst::DetailViewingButtonSkin() : SkinConst::DetailExternalViewingButtonSkin();
}

void QidContentsDescriptionScreen::onClickStartButton()
{
    _starter->start(_content);
}

/// What could not be started may no longer be among the account's contents.
void QidContentsDescriptionScreen::goToNewList()
{
    replaceScreen(make<QidListScreen>());
}

void QidContentsDescriptionScreen::nApplicationBackButtonClickHandler()
{
    // Going back is ignored while the starter is asking.
    if (!_starter->isAsking())
        gotoPrevScreen();
}

void QidContentsDescriptionScreen::willStackPop()
{
    // The starter was given this screen, so it is stopped before the base class goes on with the
    // removal.
    _starter->stop();
    ContentsDescriptionScreen::willStackPop();
}

void QidContentsDescriptionScreen::layout()
{
    ContentsDescriptionScreen::layout();
    // Guards against a layout() that comes before initialize() has made the spinner.
    if (_spinner)
        _spinner->setSize(width(), containerHeight());
}

}  // namespace aulivo
