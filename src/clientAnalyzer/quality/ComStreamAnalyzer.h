#pragma once

#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Tells how many bytes center and whiteboard have sent to everybody, in all and in this minute. A stream that was made
/// anew counts from 0 again.
class ComStreamAnalyzer final : public ClientDataAnalyzer {
public:
    ComStreamAnalyzer();

protected:
    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
};

}  // namespace aulivo
