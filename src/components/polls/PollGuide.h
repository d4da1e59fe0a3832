#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class LiveQuickEnqueteDataManager;

/// Opens the poll's window as soon as there is something to answer or to see, and closes it with the poll. Each live
/// room has one.
class PollGuide final : public Object {
public:
    void destroy();

protected:
    void initialize() override;

private:
    void closeWithPoll();
    void didUpdateOpen();
    void didUpdateReceiving();

    std::shared_ptr<LiveQuickEnqueteDataManager> _poll;
    struct Shown {
        std::uint32_t index = 0;
        std::uint32_t answers = 0;
        bool hasYesNo = false;

        bool operator==(const Shown&) const = default;
    };
    Shown _shown;
};

}  // namespace aulivo
