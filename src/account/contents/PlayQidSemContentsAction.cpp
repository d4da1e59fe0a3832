#include "account/contents/PlayQidSemContentsAction.h"

#include "account/login/QidDefine.h"
#include "app/Aulivo.h"
#include "app/ContentsInfoResultType.h"
#include "app/MobileLanguageManager.h"
#include "core/gateway/AMFGetResultEvent.h"

namespace aulivo {

void PlayQidSemContentsAction::run(const std::shared_ptr<QidContentsData>& data)
{
    PlayQidContentsAction::run(data);
    doRequestValidContentsAction(true, false);
}

void PlayQidSemContentsAction::forceStop()
{
    PlayQidContentsAction::forceStop();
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
    if (answer.type() != AMFGetResultEvent::SUCCESS || result.isNothing()) {
        fail(QidErrorType::SERVER_SEMINAR, QidErrorType::METHOD_GET_SESSION_KEY, answer.type());
        return;
    }
    const QString uri = result["uri"].isNothing() ? QString() : result["uri"].toText();
    switch (result["code"].toInt32()) {
    case ContentsInfoResultType::BEFORE: fail(createInvalidMessage(INVALID_STATUS_PRE)); return;
    case ContentsInfoResultType::IP_RESTRICT: fail(MobileLanguageManager::getValue(Text::ERROR_OF_IP_RESTRICT)); return;
    case ContentsInfoResultType::CAPACITY_OVER:
        fail(MobileLanguageManager::getValue(Text::ERROR_OF_CAPACITY_OVER));
        return;
    case ContentsInfoResultType::AFTER: fail(createInvalidMessage(INVALID_STATUS_CLOSE)); return;
    default: break;
    }
    if (uri.isEmpty()) {
        fail(createInvalidMessage(INVALID_STATUS_CLOSE));
        return;
    }
    contentsData->url = uri;
    doRequestBrowsedAction();
}

void PlayQidSemContentsAction::completeAction()
{
    // This may take away the screen that asked for it, and that stops this action
    Aulivo::rootScreen()->invokeProcess({contentsData->url}, true,
                                        Value::record({{"tag", contentsData->tag}, {"isHistory", 0}}));
    succeed();
}

}  // namespace aulivo
