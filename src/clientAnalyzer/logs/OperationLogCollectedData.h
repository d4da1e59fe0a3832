/*
 * Holds one user operation and writes it as a log line stamped with the time of collection.
 */
#pragma once

#include "clientAnalyzer/ClientAnalyzeCollectedData.h"
#include "clientAnalyzer/logs/ErrorLogMessageData.h"

namespace aulivo {

/// Something that the user did.
class OperationLogCollectedData final : public ClientAnalyzeCollectedData {
public:
    explicit OperationLogCollectedData(QString kind, QString data = {}) : kind(std::move(kind)), data(std::move(data))
    {
    }

    // The tab stays even without data, so the kind can be split off the same way in each line.
    [[nodiscard]] ErrorLogMessageData messageData() const { return {collectedTime(), kind + u'\t' + data}; }

    const QString kind;
    const QString data;
};

}  // namespace aulivo
