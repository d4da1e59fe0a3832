#pragma once

#include "app/localData/LocalContentData.h"

namespace aulivo::localData {

/// A document in the history.
class DocumentData final : public LocalContentData {
public:
    DocumentData(const QString& title, const QString& description, const QString& publicKey, const QString& amfUrl,
                 std::optional<Date> lastPlayDate = {})
        : LocalContentData(title, description, publicKey, amfUrl, lastPlayDate)
    {
    }
};

}  // namespace aulivo::localData
