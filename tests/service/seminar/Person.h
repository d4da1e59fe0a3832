#pragma once

#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {

/// Somebody in a seminar: a client, or one whom the script plays.
struct Person {
    QString name;
    QString publishId;
    QString userId;
    bool isHost = false;
    bool isAway = false;
    bool isMuted = false;
    bool isCameraOff = false;
    bool hasMicrophone = true;
    bool hasCamera = true;
    bool isOnAir = false;
    int encoderStreams = 0;            ///< of different bitrates; 0: no encoder, just a camera
    bool isConverted = false;          ///< the service also offers the picture in another codec
    std::shared_ptr<RtmpPeer> client;  ///< none: played by the script

    [[nodiscard]] QString convertedStream() const { return publishId + u"Converted"_s; }

    [[nodiscard]] Value status() const
    {
        auto status = Value::record({{"uid", name},
                                     {"pid", publishId},
                                     {"sid", userId},
                                     {"isAudience", !isHost},
                                     {"away", isAway},
                                     {"mute", isMuted},
                                     {"videoOffMode", isCameraOff},
                                     {"publishing", isOnAir},
                                     {"isShare", false},
                                     {"isFmle", encoderStreams > 0},
                                     {"fmleLength", encoderStreams},
                                     {"isH264", true}});
        if (isConverted)
            status.set("transcodeSettings", Value::record({{"outputstream", convertedStream()}}));
        return status;
    }
};

}  // namespace aulivo::service
