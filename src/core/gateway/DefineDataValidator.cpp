/*
 * Sorts a gateway result by a chain of tests in which the first that applies decides. The subclass
 * judges completeness and names the player. Only a result that fails this judgement causes an
 * alert, whose message lists every entry received.
 */
#include "core/gateway/DefineDataValidator.h"

#include "core/Secrets.h"
#include "core/gateway/AMFAlertSeminarApplicationAction.h"
#include "runtime/platform/Device.h"

namespace aulivo {

DefineDataValidatorType DefineDataValidator::validate(const Value& data, const QString& amfUrl) const
{
    if (!data.truth())
        return DefineDataValidatorType::EMPTY_DATA;
    if (data["error"].truth())
        return DefineDataValidatorType::ERROR;
    if (checkInadequateData(data))
        return DefineDataValidatorType::VALID;
    // The action is not kept here; it holds itself until its outcome. The message is built twice,
    // with the masked copy going to the trace.
    make<AMFAlertSeminarApplicationAction>()->doAMF(amfUrl, Device::current().versionText,
                                                    createInadequateMessage(data),
                                                    createInadequateMessage(maskSecrets(data)));
    return DefineDataValidatorType::INADEQUATE_DATA;
}

QString DefineDataValidator::createInadequateMessage(const Value& data) const
{
    QString message =
        u"The client(%1) failed to login %2. (-103)\n"
        u"The status handler for the getLogInfo() received the following information objects.\n"_s.arg(
            Device::current().versionText, playerName());
    for (const auto& [key, value] : data.entries())
        message += u'\t' + key + u" : "_s + value.toText() + u'\n';
    return message;
}

}  // namespace aulivo
