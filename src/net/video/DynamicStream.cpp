/*
 * Connects a live stream, of either base class, with the switcher that holds its playlist and
 * chooses the entry. Playing and closing go through here so that the switcher watches the stream
 * just while it is in use.
 */
#include "net/video/DynamicStream.h"

#include "data/settings/LiveDefine.h"
#include "net/video/DynamicStreamEvent.h"
#include "runtime/object/Error.h"

namespace aulivo {

template <std::derived_from<PlayStream> Stream>
MultiBitrateStream<Stream>::MultiBitrateStream(std::shared_ptr<RtmpConnection> connection, DynamicStreamItem item)
    : Stream(std::move(connection)), _switcher(make<DynamicStreamSwitcher>(*this, std::move(item)))
{
    const QString name = std::is_same_v<Stream, PlayStream> ? u"DynamicStream"_s : u"AkamaiDynamicStream"_s;
    if (!LiveDefine::initialized())
        throw Error(name + u" : cannnot retrieve value from SeminarDefine."_s);
}

template <std::derived_from<PlayStream> Stream>
void MultiBitrateStream<Stream>::play(const QString&, PlayRange range, bool reset)
{
    // Leaves before the switcher is involved; streamIndex() would have no entry to point at.
    if (playlist().empty()) {
        this->dispatchEvent(make<DynamicStreamEvent>(DynamicStreamEvent::DID_ERROR_TO_PLAY_INVALID_PLAYLIST));
        return;
    }
    _switcher->watchStream();
    Stream::play(playlist()[streamIndex()].name, range, reset);
}

template <std::derived_from<PlayStream> Stream>
void MultiBitrateStream<Stream>::close()
{
    _switcher->leaveStream();
    Stream::close();
}

// The member definitions are in this source file, so each base class in use needs its
// instantiation here, or linking fails.
template class MultiBitrateStream<PlayStream>;
template class MultiBitrateStream<CdnPlayStream>;

}  // namespace aulivo
