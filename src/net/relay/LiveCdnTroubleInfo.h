#pragma once

#include <vector>

#include "net/relay/LiveCdnEdgeInfo.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// The server's notice that edges misbehave: which to leave, which to use, and whether to move to the secondary relay.
class LiveCdnTroubleInfo final : public Object {
public:
    using Edges = std::vector<LiveCdnEdgeInfo>;

    [[nodiscard]] static std::shared_ptr<LiveCdnTroubleInfo> create(const Value& data);  ///< none for no data
    [[nodiscard]] std::shared_ptr<LiveCdnTroubleInfo> clone() const;  ///< that answers no report; nobody asks yet

    bool useSecondary = false;
    Edges deprecatedEdges;
    Edges recommendEdges;

    [[nodiscard]] bool replyRetryFailure() const { return _replyRetryFailure; }  ///< answers a report of this client
    [[nodiscard]] bool hasTrouble() const
    {
        return useSecondary || !deprecatedEdges.empty() || !recommendEdges.empty();
    }

private:
    bool _replyRetryFailure = false;
};

}  // namespace aulivo
