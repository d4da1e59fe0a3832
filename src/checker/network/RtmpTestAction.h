#pragma once

#include "checker/network/CheckerCommonTestAction.h"
#include "net/ProtocolData.h"

namespace aulivo {

class OVPConnectionProxy;
class ParallelCheckActionEvent;
class ParallelProtocolCheckAction;
class StatusEvent;

/// Finds out in which ways the media servers and CDNs can be reached, all at the same time, and chooses the ones that
/// the tests behind it use. It is as good as the worst of them.
class RtmpTestAction final : public CheckerCommonTestAction {
public:
    static constexpr int MAX_CHECK_DURATION_SEC = 40;

    void run();
    void destroy() override;

private:
    /// What the report says of one server.
    struct Server {
        QString prefix;
        int rank = CheckerUtil::RANK_NO_TEST;  // until it has been checked
        QStringList details = {};
    };
    using Use = void (RtmpTestAction::*)(const ParallelCheckActionEvent& result);

    void check(const QString& prefix, const std::shared_ptr<ParallelProtocolCheckAction>& way, const QString& name,
               Use use = nullptr);
    void useMediaServer(const ParallelCheckActionEvent& result);
    void useCloudfront(const ParallelCheckActionEvent& result);

    void checkAkamai(const QString& prefix, const QString& address);
    void akamaiAnswered(const StatusEvent& event);
    void akamaiFailed();
    void closeAkamai();

    std::size_t addServer(const QString& prefix);
    void report(std::size_t place, int rank, const QStringList& details);
    void finishTest();

    std::vector<Server> _servers;  // in the order of the report
    std::vector<std::shared_ptr<ParallelProtocolCheckAction>> _checks;
    std::optional<ProtocolData> _bestMediaWay;
    std::shared_ptr<OVPConnectionProxy> _ovp;  // while Akamai is checked
    std::size_t _akamaiPlace = 0;
};

}  // namespace aulivo
