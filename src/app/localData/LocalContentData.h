#pragma once

#include <optional>

#include "runtime/value/Value.h"

namespace aulivo {

/// One row of the history: a recording or a document, told apart by its class.
class LocalContentData : public Object {
public:
    QString title;
    QString description;
    std::optional<Date> lastPlayDate;  ///< none: never played
    QString publicKey;                 ///< names the content on its service
    QString amfURL;                    ///< the gateway of that service

protected:
    LocalContentData(QString title, QString description, QString publicKey, QString amfUrl,
                     std::optional<Date> lastPlayDate)
        : title(std::move(title)),
          description(std::move(description)),
          lastPlayDate(lastPlayDate),
          publicKey(std::move(publicKey)),
          amfURL(std::move(amfUrl))
    {
    }
};

}  // namespace aulivo
