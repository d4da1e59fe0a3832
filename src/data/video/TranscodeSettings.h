#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// How the service converts a participant's video; a view of the record that the server sent.
class TranscodeSettings {
public:
    explicit TranscodeSettings(Value data = {}) : _data(std::move(data)) {}

    [[nodiscard]] QString outputStream() const { return item("outputstream"); }  ///< name of the converted stream

    // Sent, too, but nobody reads them yet
    [[nodiscard]] QString mcuList() const { return item("mcuList"); }
    [[nodiscard]] QString rtmp() const { return item("rtmp"); }
    [[nodiscard]] QString bitrate() const { return item("bitrate"); }
    [[nodiscard]] QString mode() const { return item("mode"); }
    [[nodiscard]] QString id() const { return item("id"); }
    [[nodiscard]] QString inputStream() const { return item("inputstream"); }
    [[nodiscard]] QString pictureSize() const { return item("picture_size"); }
    [[nodiscard]] QString mediaServer() const { return item("mediaserver"); }
    [[nodiscard]] QString intraPeriod() const { return item("intraperiod"); }
    [[nodiscard]] QString connectParam1() const { return item("connect_param1"); }
    [[nodiscard]] QString connectParam2() const { return item("connect_param2"); }
    [[nodiscard]] QString inputPrefix() const { return item("inputPrefix"); }
    [[nodiscard]] QString outputPrefix() const { return item("outputPrefix"); }
    [[nodiscard]] QString outputSuffix() const { return item("outputSuffix"); }
    [[nodiscard]] QString outputVideoCodec() const { return item("outputvideocodec"); }
    [[nodiscard]] QString requestId() const { return item("request_id"); }
    [[nodiscard]] QString mcuUrl() const { return item("mcuUrl"); }

private:
    [[nodiscard]] QString item(const char* key) const  ///< empty when the server sent none
    {
        const Value value = _data[key];
        return value.isNothing() ? QString() : value.toText();
    }

    Value _data;
};

}  // namespace aulivo
