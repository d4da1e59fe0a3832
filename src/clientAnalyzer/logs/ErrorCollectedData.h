#pragma once

#include "clientAnalyzer/ClientAnalyzeCollectedData.h"
#include "clientAnalyzer/logs/ErrorLogMessageData.h"

namespace aulivo {

/// Something that went wrong.
class ErrorCollectedData final : public ClientAnalyzeCollectedData {
public:
    explicit ErrorCollectedData(QString message, Value data = {}, bool mustSend = false)
        : message(std::move(message)), data(std::move(data)), mustSend(mustSend)
    {
    }

    /// With the detail right behind the message, a list in parentheses.
    [[nodiscard]] ErrorLogMessageData messageData() const;

    const QString message;  ///< a line of LiveClientEventNames
    const Value data;       ///< the detail, or none
    const bool mustSend;    ///< however much else there is to send
};

}  // namespace aulivo
