#pragma once

#include <cstdint>

#include "net/video/DynamicStreamItem.h"

namespace aulivo {

/// A live stream that is there in several bitrates and plays one of them at a time. Whoever holds a PlayStream asks it
/// with a dynamic cast whether it is one; its DynamicStreamEvents come from the PlayStream.
class IDynamicStream {
public:
    virtual ~IDynamicStream() = default;

    [[nodiscard]] virtual const std::vector<DynamicStreamItem::Entry>& playlist() const = 0;

    [[nodiscard]] virtual bool switchable() const = 0;
    virtual void setSwitchable(bool switchable) = 0;  ///< whether it follows the network by itself

    [[nodiscard]] virtual std::uint32_t streamIndex() const = 0;  ///< the playlist's entry that plays
    virtual void setStreamIndex(std::uint32_t index) = 0;  ///< for the next `play`; the last one for those beyond
    [[nodiscard]] static std::uint32_t lowestIndex() { return 0; }
    [[nodiscard]] virtual std::uint32_t highestIndex() const = 0;  ///< 0 for an empty playlist

    virtual void switchDown() = 0;  ///< one entry, if it is switchable and there is a lower one
};

}  // namespace aulivo
