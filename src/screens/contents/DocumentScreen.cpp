/*
 * Shows a document page by page and sorts taps into single and double ones. Page turns go from a
 * button through turnPage() to changePage(), which tells both the whiteboard and the index model.
 * The buttons and the page number are brought up to date by the status manager's event, not by the
 * turn itself. Back leads to the description, the panel's end button to the main menu.
 */
#include "screens/contents/DocumentScreen.h"

#include "app/localData/LocalDataManager.h"
#include "components/document/DocumentChangePageButton.h"
#include "components/document/DocumentControlPanelComponent.h"
#include "components/document/DocumentWhiteboardComponent.h"
#include "components/player/ControlPanelEvent.h"
#include "ondemand/document/DocumentData.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Clock.h"
#include "screens/contents/DocumentDescriptionScreen.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/pages/DocumentWhiteboardThumbnailComponentModel.h"

namespace aulivo {

void DocumentScreen::initialize()
{
    AbstractMobileScreen::initialize();
    _background = SkinConst::defaultBackgroundSkin();
    addChild(_background);
    _whiteboardComponent = make<DocumentWhiteboardComponent>();
    addChild(_whiteboardComponent);

    constexpr bool useThumbnailImage = false;
    _pageIndexModel = make<DocumentWhiteboardThumbnailComponentModel>(useThumbnailImage);
    const auto document = DocumentData::getInstance();
    _pageIndexModel->createThumbnailDatas(document->documentData, document->bookData);
    _pageIndexModel->changeCurrentPageIndex(0);

    _controlPanel = make<DocumentControlPanelComponent>();
    _controlPanel->addEventListener(ControlPanelEvent::DID_CLICK_END_BUTTON, {this, &goToMainScreen});
    addChild(_controlPanel);
    _prevPageButton = addPageButton(false);
    _nextPageButton = addPageButton(true);

    _statusManager = WhiteboardStatusManager::getInstance();
    // Comes after the model, the panel and both buttons are made, since updatePageStatus() uses
    // them all.
    _statusManager->follow({WhiteboardStatusManagerEvent::DID_CHANGE_PAGE_INDEX}, this,
                           &DocumentScreen::updatePageStatus);
    // The timer runs out only if no second tap came, so the first one counts as single and toggles
    // the panel.
    _waitingDoubleClickTimer->addEventListener(Timer::timerComplete, {this, [this] { _controlPanel->toggle(); }});
    addEventListener(PointerEvent::press, {this, &DocumentScreen::press});
    addEventListener(PointerEvent::release, {this, &DocumentScreen::release});
}

std::shared_ptr<DocumentChangePageButton> DocumentScreen::addPageButton(bool isNext)
{
    auto button = make<DocumentChangePageButton>(isNext);
    button->addEventListener(PointerEvent::click, {this, [this, isNext] { turnPage(isNext); }});
    addChild(button);
    return button;
}

void DocumentScreen::didStackPush()
{
    AbstractMobileScreen::didStackPush();
    // Sets the date that DocumentDescriptionScreen reads for its subtitle.
    LocalDataManager::getInstance()->updateLastPlayDateDocument();
}

void DocumentScreen::destroy()
{
    // _statusManager also tells whether the screen is set up: it is empty before initialize() and
    // after the first destroy(), so a second call does nothing.
    if (!_statusManager)
        return;
    // Listeners and timer stop before the parts go, or a late tap could still reach a destroyed
    // panel or whiteboard.
    stopListening();
    _waitingDoubleClickTimer->stop();
    _statusManager.reset();
    _whiteboardComponent->destroy();
    _pageIndexModel->destroy();
    _controlPanel->destroy();
    AbstractMobileScreen::destroy();
}

void DocumentScreen::nApplicationBackButtonClickHandler()
{
    replaceScreen(make<DocumentDescriptionScreen>());
}

// The page

void DocumentScreen::updatePageStatus()
{
    const int page = _statusManager->currentPageIndex();
    // A negative neighbour means there is no page on that side. With the label "3" and 12 pages
    // the panel reads "3/12".
    const auto pages = _pageIndexModel->getPageIndexesByPageIndex(page);
    _prevPageButton->setHasPage(pages.previous >= 0);
    _nextPageButton->setHasPage(pages.next >= 0);
    _controlPanel->updatePageInfo(_pageIndexModel->getPageLabelByPageIndex(page) + u'/' +
                                  QString::number(_statusManager->totalPageLength()));
}

// The neighbour comes from the model and isn't worked out as one more or one less.
void DocumentScreen::turnPage(bool isNext)
{
    const auto pages = _pageIndexModel->getPageIndexesByPageIndex(_statusManager->currentPageIndex());
    changePage(isNext ? pages.next : pages.previous);
}

void DocumentScreen::changePage(int index)
{
    // Of 5 pages, 0 to 4 pass. A missing neighbour, which is negative, ends here, so turnPage()
    // needn't check.
    if (index < 0 || index >= _statusManager->totalPageLength())
        return;
    _whiteboardComponent->changePageIndex(index);
    _pageIndexModel->changeCurrentPageIndex(index);
    _statusManager->setToolMode(WhiteboardStatusManager::TOOL_MODE_NONE);
}

// Taps

void DocumentScreen::press(const PointerEvent& event)
{
    _press = {clock::now(), event.stagePosition()};
}

// A tap is a release within 200 ms of its press and on the same spot. Let one be released at 80
// ms: the timer starts, and with no other tap the panel toggles at about 480. If a second is
// released at 300, the timer is still running, so it is reset and the page changes its scale
// instead. The press is taken out at once, so a release without a new press counts for nothing.
void DocumentScreen::release(const PointerEvent& event)
{
    const auto press = std::exchange(_press, std::nullopt);
    if (!press || clock::now() - press->time > SINGLE_CLICK_JUDGE_DURATION_MSEC ||
        event.stagePosition() != press->place)
        return;  // the page was held, or moved
    // Must be read before reset(), as the answer decides between the two cases.
    const bool isSecond = _waitingDoubleClickTimer->isRunning();
    _waitingDoubleClickTimer->reset();
    if (isSecond)
        _whiteboardComponent->changeScaleMode();
    else
        _waitingDoubleClickTimer->start();
}

void DocumentScreen::layout()
{
    AbstractMobileScreen::layout();
    // The next-page button is the last part made of those placed here, so it stands for them all.
    if (!_nextPageButton)
        return;
    _background->setWidth(width());
    _background->setHeight(height());
    _whiteboardComponent->setSize(width(), height());
    const double margin = QZMobileUtil::optimizeSize(10);
    const double y = (height() - _nextPageButton->height()) / 2;
    _prevPageButton->setPosition(margin, y);
    _nextPageButton->setPosition(width() - margin - _nextPageButton->width(), y);
    _controlPanel->placeAtBottom(width(), height());
}

}  // namespace aulivo
