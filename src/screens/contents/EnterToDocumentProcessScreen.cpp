/*
 * Connects the general entering steps to DocumentCore: run() starts it, and its events decide
 * between the document's room and an error message. Back leads to the document's description.
 */
#include "screens/contents/EnterToDocumentProcessScreen.h"

#include "app/ErrorCodeType.h"
#include "ondemand/document/DocumentCore.h"
#include "screens/contents/DocumentDescriptionScreen.h"
#include "screens/contents/DocumentScreen.h"

namespace aulivo {

EnterToDocumentProcessScreen::EnterToDocumentProcessScreen()
    : EnterToContentsProcessScreen(DocumentCore::getInstance(), ProcessingCauseType::CONNECT_DOCUMENT)
{
}

void EnterToDocumentProcessScreen::run()
{
    DocumentCore::getInstance()->run();
}

QString EnterToDocumentProcessScreen::successEvent() const
{
    return DocumentCoreEvent::DID_COMPLETE_DOCUMENT;
}

QStringList EnterToDocumentProcessScreen::failureEvents() const
{
    return {DocumentCoreEvent::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER, DocumentCoreEvent::DID_ERROR};
}

// Only the two types from failureEvents() come here, so whatever isn't DID_ERROR is the whiteboard
// server's protocol error. A type added there needs a case here, or it would be reported as that
// one.
QString EnterToDocumentProcessScreen::messageOf(const Event& failure) const
{
    return failure.type() == DocumentCoreEvent::DID_ERROR ? loadError()
                                                          : enterError(ErrorCodeType::PCHECK_ERROR_WHITEBOARD_CODE);
}

std::shared_ptr<QZScreen> EnterToDocumentProcessScreen::room() const
{
    return make<DocumentScreen>();
}

std::shared_ptr<QZScreen> EnterToDocumentProcessScreen::descriptionScreen() const
{
    return make<DocumentDescriptionScreen>();
}

}  // namespace aulivo
