/*
 * Builds the message for a failed account request by adding a code in brackets to a text. The two
 * public functions differ only in the text they choose; message() then appends the numbers of the
 * server, the method and the reason, the last of which comes from codeOf().
 */
#include "account/QidErrorType.h"

#include "app/Text.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/XMLRequestReasonType.h"

namespace aulivo::QidErrorType {
namespace {

enum Reason { ERROR_XML = 1, ERROR_IO, ERROR_SECURITY, ERROR_TIMEOUT };

QString codeOf(const QString& reason)
{
    // Two families of reasons share one set of numbers, so the same kind of failure gets the same
    // last digit whichever of them reports it.
    static const QHash<QString, Reason> codes = {
        {AMFGetResultEvent::SUCCESS, ERROR_XML},      {XMLRequestReasonType::SUCCESS, ERROR_XML},
        {XMLRequestReasonType::XML_ERROR, ERROR_XML}, {AMFGetResultEvent::ERROR, ERROR_IO},
        {XMLRequestReasonType::IO_ERROR, ERROR_IO},   {XMLRequestReasonType::SECURITY_ERROR, ERROR_SECURITY},
        {AMFGetResultEvent::TIMEOUT, ERROR_TIMEOUT},  {XMLRequestReasonType::TIMEOUT_ERROR, ERROR_TIMEOUT},
    };
    const auto code = codes.find(reason);
    // An unknown reason adds no digit, so the code is then one shorter.
    return code == codes.end() ? QString() : QString::number(*code);
}

QString message(Text text, Server server, Method method, const QString& reason)
{
    // SERVER_PORTAL (3), METHOD_REQUEST_CONTENTS_LIST (4) and a timeout (4) end the text in
    // "(E344)".
    return u"%1(E%2%3%4)"_s.arg(text).arg(static_cast<int>(server)).arg(static_cast<int>(method)).arg(codeOf(reason));
}

}  // namespace

QString getAuthErrorMessage(Server server, Method method, const QString& reason)
{
    return message("NOTICE_DID_FAILED_LOGIN"_text, server, method, reason);
}

QString getErrorMessage(Server server, Method method, const QString& reason)
{
    return message("ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text, server, method, reason);
}

}  // namespace aulivo::QidErrorType
