#pragma once

#include "clientAnalyzer/quality/ReceivedStreams.h"

namespace aulivo {

/// The streams of the four video models, for those who measure how they arrive.
class VideoModelStreams final : public ReceivedStreams {
public:
    [[nodiscard]] Received presenter() const override;
    [[nodiscard]] Received speaker() const override;
    [[nodiscard]] Received movie() const override;
    [[nodiscard]] Received sharing() const override;
};

}  // namespace aulivo
