#include "account/contents/QidListScreen.h"

#include "account/QidHideSpinner.h"
#include "account/contents/QidContentsDescriptionScreen.h"
#include "account/contents/QidContentsListCellRenderer.h"
#include "account/contents/QidContentsManager.h"
#include "account/contents/QidContentsManagerEvent.h"
#include "account/contents/QidContentsStarter.h"
#include "account/contents/QidListClickEvent.h"
#include "account/login/QidAuthManager.h"
#include "app/parts.h"
#include "runtime/kit/List.h"
#include "screens/replaceScreen.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

QidListScreen::QidListScreen() : HeaderScreen({.title = Text::LABEL_QID_LIST_SCREEN_HEADER, .rightButtonVisible = true})
{
}

void QidListScreen::initialize()
{
    HeaderScreen::initialize();
    setBackground(palette::page);
    _reloadButton = parts::addButton(*this, SkinConst::ReloadIconButtonSkin(), {this, &QidListScreen::reload});

    _emptyLabel = parts::addLabel(*mainContainer(), QZMobileUtil::boldText(18, 0x444444, TextFormat::Align::Center),
                                  Text::LABEL_NO_CONTENT);
    _emptyLabel->setVisible(false);
    _contentsList =
        make<List>(optimizeSize(ContentRow::ROW_HEIGHT), [] { return make<QidContentsListCellRenderer>(); });
    _contentsList->containment = Containment::Uncontained;
    _contentsList->setSelectable(false);
    _contentsList->addEventListener(QidListClickEvent::CLICK, {this, &QidListScreen::onRowClick});
    mainContainer()->addChild(_contentsList);
    _spinner = make<QidHideSpinner>();
    mainContainer()->addChild(_spinner);
    _starter = make<QidContentsStarter>(*this, _spinner, Callback<void()>(this, &QidListScreen::requestList));

    const auto manager = QidContentsManager::getInstance();
    manager->addEventListener(QidContentsManagerEvent::DID_SCCESS_UPDATE_LIST, {this, &QidListScreen::showList});
    manager->addEventListener(QidContentsManagerEvent::DID_FAILED_UPDATE_LIST, {this, &QidListScreen::onListFailed});
    requestList();
}

// The list

void QidListScreen::requestList()
{
    _spinner->show();
    QidContentsManager::getInstance()->requestContentsList();
}

void QidListScreen::reload()
{
    // The list would lift the veil from a start that still waits
    if (!_spinner->isVisible())
        requestList();
}

void QidListScreen::showList()
{
    const auto& contents = QidContentsManager::getInstance()->contentsList();
    _spinner->hide();
    _emptyLabel->setVisible(contents.empty());
    _contentsList->setVisible(!contents.empty());
    _contentsList->setDataProvider(Value::list({contents.begin(), contents.end()}));
}

void QidListScreen::onListFailed(const QidContentsManagerEvent& event)
{
    showList();
    _starter->tell(event.alertMessage());
}

void QidListScreen::onRowClick(const QidListClickEvent& event)
{
    if (event.isDetailSkip()) {
        _starter->start(event.rowData());
        return;
    }
    QidContentsManager::getInstance()->selectedContentsData = event.rowData();
    replaceScreen(make<QidContentsDescriptionScreen>());
}

// The way out

void QidListScreen::nApplicationBackButtonClickHandler()
{
    if (!_starter->isAsking())
        goToMainScreen();
}

void QidListScreen::willStackPop()
{
    QidContentsManager::getInstance()->removeEventListenersOf(this);
    _starter->stop();
    HeaderScreen::willStackPop();
}

double QidListScreen::widthBesideTitle() const
{
    return _reloadButton ? optimizeSize(10) + _reloadButton->width() : 0;
}

void QidListScreen::layout()
{
    HeaderScreen::layout();
    if (!_spinner)
        return;
    const auto& title = *titleLabel();
    _reloadButton->setPosition(title.x() + title.width() * title.scaleX() + optimizeSize(10),
                               rightButton()->y() + (rightButton()->height() - _reloadButton->height()) / 2);
    _contentsList->setSize(width(), containerHeight());
    _spinner->setSize(width(), containerHeight());
    _emptyLabel->wrapWithin(width() - optimizeSize(60));
    _emptyLabel->setPosition((width() - _emptyLabel->width()) / 2, (containerHeight() - _emptyLabel->height()) / 2);
}

void QidListScreen::destroy()
{
    _contentsList->destroy();
    HeaderScreen::destroy();
}

}  // namespace aulivo
