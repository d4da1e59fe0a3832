#pragma once

#include "net/ProtocolCheckAction.h"

namespace aulivo {

/// Tries all ways to a server to their end, so that the report can tell how each of them fares. Where none leads to the
/// first application, they are tried with the next one. Each run ends in one ParallelCheckActionEvent.
class ParallelProtocolCheckAction final : public ProtocolCheckAction {
public:
    static constexpr int LOGICAL_WARNING_DURATION = 2000;  ///< milliseconds; a way that takes so long is a slow one

    explicit ParallelProtocolCheckAction(QString host, QString instanceName = {},
                                         std::vector<ProtocolData> candidates = {}, QStringList applicationNames = {});

protected:
    void createConnectionArray() override;
    void tryConnect() override;
    void resultTryListener(const ProtocolData& result) override;
    void finishedTry() override;

private:
    [[nodiscard]] static QString describe(const ProtocolData& result);
    [[nodiscard]] static ProtocolData choose(const std::vector<ProtocolData>& results);
};

}  // namespace aulivo
