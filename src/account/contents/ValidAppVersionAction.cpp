#include "account/contents/ValidAppVersionAction.h"

#include "account/QidErrorType.h"
#include "account/contents/ValidAppVersionActionEvent.h"
#include "app/MainModelLocator.h"
#include "core/gateway/AMFGetResultEvent.h"

namespace aulivo {

void ValidAppVersionAction::run(const QString& amfUrl)
{
    _call = make<AMFGetMobileVersionAction>();
    _call->addEventListener({AMFGetResultEvent::SUCCESS, AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                            {this, &ValidAppVersionAction::onAnswer});
    _call->doAMF(amfUrl, MainModelLocator::getInstance()->applicationName);
}

void ValidAppVersionAction::forceStop()
{
    if (const auto call = std::exchange(_call, nullptr))
        call->forceStop();
}

void ValidAppVersionAction::onAnswer(const AMFGetResultEvent& answer)
{
    using Event = ValidAppVersionActionEvent;
    if (answer.type() == AMFGetResultEvent::SUCCESS)
        dispatchEvent(make<Event>(QidAppVersionData::create(answer.data())));
    else
        dispatchEvent(make<Event>(QidErrorType::getErrorMessage(
            QidErrorType::SERVER_SEMINAR, QidErrorType::METHOD_VALID_APP_VERSION, answer.type())));
}

}  // namespace aulivo
