/*
 * Starts a seminar by putting a call to the gateway between the portal's status check and its
 * browsed report. run() asks the portal for the tag only, as the address comes from the gateway:
 * nextValidContents() calls it, and onSessionKey() either refuses or stores the uri.
 * completeAction() then hands uri and tag to the root screen.
 */
#include "account/contents/PlayQidSemContentsAction.h"

#include "account/login/QidDefine.h"
#include "app/Aulivo.h"
#include "app/ContentsInfoResultType.h"
#include "app/Text.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/wire.h"

namespace aulivo {

void PlayQidSemContentsAction::run(const std::shared_ptr<QidContentsData>& data)
{
    PlayQidContentsAction::run(data);
    doRequestValidContentsAction(true, false);
}

void PlayQidSemContentsAction::forceStop()
{
    PlayQidContentsAction::forceStop();
    // The member is emptied before the call is stopped, so stopping a second time does nothing.
    if (const auto call = std::exchange(_sessionKeyCall, nullptr))
        call->forceStop();
}

void PlayQidSemContentsAction::nextValidContents()
{
    const auto account = QidDefine::getInstance();
    _sessionKeyCall = make<AMFGetSessionKeyAction>();
    _sessionKeyCall->addEventListener(
        {AMFGetResultEvent::SUCCESS, AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
        {this, &PlayQidSemContentsAction::onSessionKey});
    _sessionKeyCall->doAMF(contentsData->isLive() ? account->liveAmfUrl() : account->ondemandAmfUrl(),
                           contentsData->publicKey);
}

void PlayQidSemContentsAction::onSessionKey(const AMFGetResultEvent& answer)
{
    const Value result = answer.data();
    // A success without data fails too. Its reason counts as 1, which gives "(E161)", while a
    // timeout gives "(E164)".
    if (answer.type() != AMFGetResultEvent::SUCCESS || result.isNothing()) {
        fail(QidErrorType::SERVER_SEMINAR, QidErrorType::METHOD_GET_SESSION_KEY, answer.type());
        return;
    }
    // Codes not listed here go on, and the uri below decides.
    switch (result["code"].toInt32()) {
    case ContentsInfoResultType::BEFORE: return fail(createInvalidMessage(INVALID_STATUS_PRE));
    case ContentsInfoResultType::IP_RESTRICT: return fail("ERROR_OF_IP_RESTRICT"_text);
    case ContentsInfoResultType::CAPACITY_OVER: return fail("ERROR_OF_CAPACITY_OVER"_text);
    case ContentsInfoResultType::AFTER: return fail(createInvalidMessage(INVALID_STATUS_CLOSE));
    default: break;
    }
    const QString uri = wire::text(result["uri"]);
    // Without a uri there is nothing to open, so the seminar is reported as over.
    if (uri.isEmpty())
        return fail(createInvalidMessage(INVALID_STATUS_CLOSE));
    // Stored before the browsed report, because completeAction() reads it once that is answered.
    contentsData->url = uri;
    doRequestBrowsedAction();
}

void PlayQidSemContentsAction::completeAction()
{
    // This may take away the screen that asked for it, and that stops this action
    Aulivo::rootScreen()->invokeProcess({contentsData->url}, true,
                                        Value::record({{"tag", contentsData->tag}, {"isHistory", 0}}));
    // When QidContentsManager::stopRequests() has run in the meantime, its listener is gone and
    // this event no longer reaches it.
    succeed();
}

}  // namespace aulivo
