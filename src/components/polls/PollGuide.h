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
    std::pair<std::uint32_t, bool> _answers;  // their number, and whether YES and NO are among them
};

}  // namespace aulivo
