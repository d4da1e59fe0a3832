#pragma once

#include "net/video/DynamicStreamSwitcher.h"
#include "net/video/IDynamicStream.h"
#include "runtime/media/streams/CdnPlayStream.h"

namespace aulivo {

/// A live stream of several bitrates. Plays the present entry of its playlist, whatever name it is asked for, and
/// leaves the choice to its switcher.
template <std::derived_from<PlayStream> Stream>
class MultiBitrateStream final : public Stream, public IDynamicStream {
public:
    MultiBitrateStream(std::shared_ptr<RtmpConnection> connection, DynamicStreamItem item);

    using Stream::play;
    void play(const QString& name, PlayRange range = {}, bool reset = true) override;
    void close() override;

    [[nodiscard]] const std::vector<DynamicStreamItem::Entry>& playlist() const override
    {
        return _switcher->playlist();
    }
    [[nodiscard]] bool switchable() const override { return _switcher->switchable(); }
    void setSwitchable(bool switchable) override { _switcher->setSwitchable(switchable); }
    [[nodiscard]] std::uint32_t streamIndex() const override { return _switcher->streamIndex(); }
    void setStreamIndex(std::uint32_t index) override { _switcher->setStreamIndex(index); }
    [[nodiscard]] std::uint32_t highestIndex() const override { return _switcher->highestIndex(); }
    void switchDown() override { _switcher->switchDown(); }

private:
    std::shared_ptr<DynamicStreamSwitcher> _switcher;
};

using DynamicStream = MultiBitrateStream<PlayStream>;           ///< from the seminar's own servers
using AkamaiDynamicStream = MultiBitrateStream<CdnPlayStream>;  ///< from a CDN

}  // namespace aulivo
