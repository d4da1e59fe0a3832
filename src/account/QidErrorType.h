#pragma once

#include <QString>

/// What the user is told when a request of the account fails: a text with a code that says which one, and how.
namespace aulivo::QidErrorType {

enum Server { SERVER_SEMINAR = 1, SERVER_QID, SERVER_PORTAL };
enum Method {
    METHOD_GET_INFO = 1,
    METHOD_REQUEST_TOKEN,
    METHOD_REQUEST_CONTRACT_INFO,
    METHOD_REQUEST_CONTENTS_LIST,
    METHOD_VALID_CONTENTS,
    METHOD_GET_SESSION_KEY,
    METHOD_BROWSED_CONTENTS,
    METHOD_VALID_APP_VERSION,
};

/// The reason is an `XMLRequestReasonType`, or the type of an `AMFGetResultEvent`. That a request succeeded is one,
/// too: the answer lacked something.
[[nodiscard]] QString getAuthErrorMessage(Server server, Method method, const QString& reason);  ///< for logins
[[nodiscard]] QString getErrorMessage(Server server, Method method, const QString& reason);      ///< for contents

}  // namespace aulivo::QidErrorType
