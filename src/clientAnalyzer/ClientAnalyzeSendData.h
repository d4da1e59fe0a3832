#pragma once

#include "clientAnalyzer/ClientAnalyzeData.h"
#include "core/Period.h"

namespace aulivo {

/// Base of what analyzers make of their samples for a sender.
class ClientAnalyzeSendData : public ClientAnalyzeData {
public:
    [[nodiscard]] const Period& collectedPeriod() const { return _collectedPeriod; }

protected:
    explicit ClientAnalyzeSendData(Period collectedPeriod) : _collectedPeriod(std::move(collectedPeriod)) {}

private:
    Period _collectedPeriod;
};

}  // namespace aulivo
