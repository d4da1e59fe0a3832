/*
 * Sorts messages by what their media tags say, without keeping state. A body that cannot be parsed
 * counts as neither key frame nor header.
 */
#include "service/rtmp/mediaKind.h"

#include "runtime/media/codecs/MediaTag.h"

namespace aulivo::service {

bool isMedia(const RtmpMessage& message)
{
    return message.type == RtmpMessage::Type::Audio || message.type == RtmpMessage::Type::Video;
}

bool isKeyFrame(const RtmpMessage& message)
{
    if (message.type != RtmpMessage::Type::Video)
        return false;
    const auto tag = VideoTag::parse(message.body);
    // Decoder settings can be marked as key frames too, so the tag must also hold a picture.
    return tag && tag->isKeyFrame && tag->content == VideoTag::Content::Picture;
}

bool isDecoderHeader(const RtmpMessage& message)
{
    if (message.type == RtmpMessage::Type::Video) {
        const auto tag = VideoTag::parse(message.body);
        return tag && tag->content == VideoTag::Content::Header;
    }
    // Messages that are neither audio nor video have no tag, and so give false.
    const auto tag = message.type == RtmpMessage::Type::Audio ? AudioTag::parse(message.body) : std::nullopt;
    return tag && tag->isHeader;
}

}  // namespace aulivo::service
