/*
 * Keeps the account's list of contents and looks after three kinds of request: the list, the start
 * of a content and the version check. Each has a member that is set while it runs, and the handler
 * of its answer empties that member before telling the result, so a listener can ask again at
 * once. Results go out as QidContentsManagerEvents, except that a successful version check is
 * passed on as its own event. stopRequests() ends the start and the version check, but not the
 * list.
 */
#include "account/contents/QidContentsManager.h"

#include "account/contents/GetQidContentsListAction.h"
#include "account/contents/PlayQidContentsActionEvent.h"
#include "account/contents/PlayQidSemContentsAction.h"
#include "account/contents/PlayQidVsContentsAction.h"
#include "account/contents/QidContentsManagerEvent.h"
#include "account/contents/ValidAppVersionAction.h"
#include "account/contents/ValidAppVersionActionEvent.h"
#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidDefine.h"
#include "app/Text.h"

namespace aulivo {

using News = QidContentsManagerEvent;

void QidContentsManager::initialize()
{
    // After a logout the contents no longer belong to anyone, so the list must not outlive it.
    QidAuthManager::getInstance()->addEventListener(QidAuthManagerEvent::DID_LOGOUT,
                                                    {this, &QidContentsManager::forgetList});
}

void QidContentsManager::tell(const QString& eventType, const QString& alertMessage)
{
    dispatchEvent(make<News>(eventType, alertMessage));
}

// The list

void QidContentsManager::requestContentsList()
{
    // One under way for another contract would bring the wrong contents
    if (_listAction && _listAction->contractId() == QidDefine::getInstance()->selectedContractId())
        return;
    // Emptied before asking, so the contents of another contract aren't offered while the new ones
    // are on their way.
    _contentsList.clear();
    // Without a login the empty list counts as a success, and the portal isn't asked.
    if (!QidAuthManager::getInstance()->isLogined()) {
        tell(News::DID_SCCESS_UPDATE_LIST);
        return;
    }
    // Taking the place of a request for another contract lets go of that one, so its contents
    // don't end up in this list.
    _listAction = make<GetQidContentsListAction>();
    _listAction->addEventListener(
        {GetQidContentsListActionEvent::SUCCESS_UPDATE_LIST, GetQidContentsListActionEvent::FAILED_UPDATE_LIST},
        {this, &QidContentsManager::onList});
    _listAction->run();
}

void QidContentsManager::onList(const GetQidContentsListActionEvent& event)
{
    // Has to come before tell(): a listener that asks for the same contract again would otherwise
    // be turned away by requestContentsList().
    _listAction = nullptr;
    // A failure event carries an empty list, so this clears the contents in that case.
    _contentsList = event.contentsList();
    if (event.type() == GetQidContentsListActionEvent::SUCCESS_UPDATE_LIST)
        tell(News::DID_SCCESS_UPDATE_LIST);
    else
        tell(News::DID_FAILED_UPDATE_LIST, event.errorMessage());
}

void QidContentsManager::forgetList()
{
    _contentsList.clear();
    // Whoever waits for the list still gets an answer, with nothing in it. If no request was
    // running, nothing is told.
    if (std::exchange(_listAction, nullptr))
        tell(News::DID_SCCESS_UPDATE_LIST);
}

// The start

void QidContentsManager::requestValidContents()
{
    // A second start is ignored until the first has ended or been stopped.
    if (_playAction)
        return;
    if (!QidAuthManager::getInstance()->isLogined()) {
        tell(News::DID_INVALID_CONTENT, "ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text);
        return;
    }
    // The kind of content picks the way: seminars open in this client, others in the browser.
    // selectedContentsData must be set by now, as it isn't checked.
    if (selectedContentsData->isSeminar())
        _playAction = make<PlayQidSemContentsAction>();
    else
        _playAction = make<PlayQidVsContentsAction>();
    _playAction->addEventListener({PlayQidContentsActionEvent::SUCCESS_PLAY, PlayQidContentsActionEvent::FAILED_PLAY},
                                  {this, &QidContentsManager::onPlayed});
    _playAction->run(selectedContentsData);
}

void QidContentsManager::onPlayed(const PlayQidContentsActionEvent& event)
{
    // Emptied before telling, so a listener can start another content right away.
    _playAction = nullptr;
    if (event.type() == PlayQidContentsActionEvent::SUCCESS_PLAY)
        tell(News::DID_VALID_CONTENT);
    else
        tell(News::DID_INVALID_CONTENT, event.errorMessage());
}

void QidContentsManager::requestValidAppVersion()
{
    if (_versionAction)
        return;
    const auto account = QidDefine::getInstance();
    _versionAction = make<ValidAppVersionAction>();
    _versionAction->addEventListener({ValidAppVersionActionEvent::SUCCESS, ValidAppVersionActionEvent::FAILED},
                                     {this, &QidContentsManager::onVersion});
    // Live and recorded contents have gateways of their own, so the version is checked at the one
    // the selected content uses.
    _versionAction->run(selectedContentsData->isLive() ? account->liveAmfUrl() : account->ondemandAmfUrl());
}

void QidContentsManager::onVersion(const ValidAppVersionActionEvent& event)
{
    _versionAction = nullptr;
    // The event received is still being dispatched by the action, so a copy of it is sent on. A
    // failure is told just like a content that couldn't be started.
    if (event.type() == ValidAppVersionActionEvent::SUCCESS)
        dispatchEvent(event.clone());
    else
        tell(News::DID_INVALID_CONTENT, event.errorMessage());
}

void QidContentsManager::stopRequests()
{
    if (const auto action = std::exchange(_playAction, nullptr)) {
        // PlayQidSemContentsAction calls succeed() after invokeProcess(), which can lead here.
        // With the listener still in place, DID_VALID_CONTENT would be told for a start that was
        // stopped.
        action->removeEventListenersOf(this);  // it may be about to tell of its success
        action->forceStop();
    }
    // The version check needs no such removal of listeners before it is stopped, unlike the start
    // above.
    if (const auto action = std::exchange(_versionAction, nullptr))
        action->forceStop();
}

}  // namespace aulivo
