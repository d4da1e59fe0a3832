/*
 * Runs the steps that starting a content has in common: check its status on the portal, let the
 * subclass prepare, report it as browsed, then open it with completeAction(). Each answer sets off
 * the next step, and a refusal or failure leaves the chain through fail(). The tag and address
 * received are written into contentsData, which is shared with whoever passed it to run().
 */
#include "account/contents/PlayQidContentsAction.h"

#include "account/contents/PlayQidContentsActionEvent.h"
#include "account/contents/QidContentsUtil.h"
#include "app/Text.h"
#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"

namespace aulivo {

void PlayQidContentsAction::doRequestValidContentsAction(bool needTag, bool needUrl)
{
    _request =
        QidXMLRequestAction::send(QidContentsUtil::requestValidContents(contentsData->contentsId, needTag, needUrl),
                                  {this, &PlayQidContentsAction::onDetails});
}

void PlayQidContentsAction::onDetails(const XMLRequestActionEvent& answer)
{
    if (answer.reason() != XMLRequestReasonType::SUCCESS) {
        fail(QidErrorType::SERVER_PORTAL, QidErrorType::METHOD_VALID_CONTENTS, answer.reason());
        return;
    }
    // The status is asked for again because the one in contentsData dates from the time of the
    // list.
    const QString status = answer.xml().child({}, u"Status"_s).text();
    if (!QidContentsType::getIsOpen(status)) {
        // Any status that is neither open nor STATUS_PRE is treated as closed.
        fail(createInvalidMessage(status == QidContentsType::STATUS_PRE ? INVALID_STATUS_PRE : INVALID_STATUS_CLOSE));
        return;
    }
    // Without this element the content keeps the tag it had, at first the one that
    // QidContentsData::create() made from the service key.
    if (const XmlNode tag = answer.xml().child({}, u"HashTag"_s))
        contentsData->tag = QidContentsUtil::QID_TAG_PREFIX + tag.text();
    if (const XmlNode url = answer.xml().child({}, u"OnetimeUrl"_s))
        contentsData->url = url.text();
    // A subclass can put a step of its own in here, but has to call doRequestBrowsedAction()
    // itself to go on.
    nextValidContents();
}

void PlayQidContentsAction::doRequestBrowsedAction()
{
    _request = QidXMLRequestAction::send(QidContentsUtil::requestBrowsedContents(contentsData->contentsId),
                                         {this, &PlayQidContentsAction::onBrowsed});
}

void PlayQidContentsAction::onBrowsed(const XMLRequestActionEvent& answer)
{
    // The portal can answer and still not say "true". The reason is then a success, which codeOf()
    // turns into 1, and the message ends in "(E371)".
    if (answer.xml().child({}, u"Result"_s).text() == u"true")
        completeAction();
    else
        fail(QidErrorType::SERVER_PORTAL, QidErrorType::METHOD_BROWSED_CONTENTS, answer.reason());
}

QString PlayQidContentsAction::createInvalidMessage(Refusal status) const
{
    // For a recording the status makes no difference: before and after its period the text is the
    // same.
    if (!contentsData->isLive())
        return "ERROR_OF_NOT_PUBLIC_SEMINAR"_text;
    return status == INVALID_STATUS_PRE ? "ERROR_OF_BEFORE_START"_text : "ERROR_OF_ALREADY_END_SEMINAR"_text;
}

void PlayQidContentsAction::succeed()
{
    dispatchEvent(make<PlayQidContentsActionEvent>(PlayQidContentsActionEvent::SUCCESS_PLAY));
}

void PlayQidContentsAction::fail(const QString& message)
{
    dispatchEvent(make<PlayQidContentsActionEvent>(PlayQidContentsActionEvent::FAILED_PLAY, message));
}

void PlayQidContentsAction::fail(QidErrorType::Server server, QidErrorType::Method method, const QString& reason)
{
    fail(QidErrorType::getErrorMessage(server, method, reason));
}

}  // namespace aulivo
