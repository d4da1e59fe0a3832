/*
 * Reads a whole FLV file into memory and finds the places where playing can begin. A player picks
 * an index with indexAt or nextKeyFrame, then sends what neededBefore gives for it ahead of the
 * messages from there on.
 */
#include "service/rtmp/Recording.h"

#include <QFile>

#include "runtime/object/Error.h"
#include "service/media/FlvReader.h"
#include "service/rtmp/mediaKind.h"

namespace aulivo::service {

Recording::Recording(const QString& flvFile)
{
    QFile file(flvFile);
    if (!file.open(QIODevice::ReadOnly))
        throw Error(flvFile + u": "_s + file.errorString());
    FlvReader reader(file);
    while (const auto message = reader.next())
        _messages.push_back(*message);
    _hasVideo = std::ranges::any_of(_messages, isKeyFrame);
}

double Recording::durationMs() const
{
    return _messages.empty() ? 0 : _messages.back().timestamp;
}

std::size_t Recording::indexAt(double ms) const
{
    std::size_t start = 0;
    // Relies on times in ascending order. With key frames at 0, 2000 and 4000, a time of 3000
    // gives the one at 2000. Time 0 gives index 0, so the file is sent from its very first
    // message.
    for (std::size_t i = 0; i < _messages.size() && _messages[i].timestamp <= ms && ms > 0; ++i) {
        if (startsPicture(_messages[i]))
            start = i;
    }
    return start;
}

std::size_t Recording::nextKeyFrame(double ms) const
{
    const auto found = std::ranges::find_if(
        _messages, [&](const auto& message) { return message.timestamp >= ms && startsPicture(message); });
    return found - _messages.begin();
}

std::vector<RtmpMessage> Recording::neededBefore(std::size_t index) const
{
    std::map<RtmpMessage::Type, RtmpMessage> latest;
    for (std::size_t i = 0; i < index; ++i) {
        // Data counts only as the very first message; of the decoder headers the latest of each
        // type wins.
        if (_messages[i].type == RtmpMessage::Type::DataAmf0 ? i == 0 : isDecoderHeader(_messages[i]))
            latest[_messages[i].type] = _messages[i];
    }
    std::vector<RtmpMessage> needed;
    for (auto& [type, message] : latest) {
        // The index may be one past the end, as nextKeyFrame returns it, hence the limit.
        message.timestamp = _messages[std::min(index, _messages.size() - 1)].timestamp;
        needed.push_back(message);
    }
    return needed;
}

bool Recording::startsPicture(const RtmpMessage& message) const
{
    // Without video there are no key frames to wait for, so anything but a decoder header will do.
    return _hasVideo ? isKeyFrame(message) : !isDecoderHeader(message);
}

}  // namespace aulivo::service
