#pragma once

#include "data/polls/QuickEnqueteGraphData.h"

namespace aulivo {

/// The quick poll as the presenter has set it.
class QuickEnqueteStatusData final : public Object {
public:
    static std::shared_ptr<QuickEnqueteStatusData> create(const Value& data);  ///< none for an incomplete record

    std::uint32_t index = 0;  ///< the poll's number; 0: there is none
    bool isReceiving = false;
    std::shared_ptr<QuickEnqueteGraphData> graphData;  ///< or none
    QString question;
    std::uint32_t questionLength = 0;  ///< how many numbers to choose from
    bool useYesNo = false;             ///< offered too
};

}  // namespace aulivo
