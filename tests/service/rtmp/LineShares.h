#pragma once

#include <QtGlobal>
#include <algorithm>
#include <map>

namespace aulivo::service {

/// Who has more to send than a line carries gets as much of it as each of the others who have.
class LineShares final {
public:
    using Sender = const void*;

    /// For room: who has had more leaves it some. While it had nothing to send, it missed nothing.
    void wait(Sender sender)
    {
        Share& share = _shares[sender];
        share = {std::max(share.bytes, _latest), true};
    }
    void leave(Sender sender) { _shares[sender].isWaiting = false; }
    void sent(Sender sender, qint64 bytes)
    {
        Share& share = _shares[sender];
        _latest = std::max(_latest, share.bytes);
        share.bytes += bytes;
    }
    /// So much more it has had than another one that waits.
    [[nodiscard]] qint64 lead(Sender sender) const
    {
        qint64 lead = 0;
        for (const auto& [other, share] : _shares) {
            if (share.isWaiting)
                lead = std::max(lead, _shares.at(sender).bytes - share.bytes);
        }
        return lead;
    }

private:
    struct Share {
        qint64 bytes = 0;
        bool isWaiting = false;
    };

    std::map<Sender, Share> _shares;
    qint64 _latest = 0;  // what the one that sent last had had before
};

}  // namespace aulivo::service
