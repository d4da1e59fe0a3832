/*
 * Describes the same presenter recording at three bitrates, and has all three made when the script
 * says that the recording is ready.
 */
#include "service/seminar/Recordings.h"

namespace aulivo::service {

Recordings::Recordings(RtmpServer& server, Script& script)
{
    auto& recordings = server.application("recordings");
    // The width comes from the height at 4:3, giving 160, 320 and 480. Multiplying first matters:
    // in whole numbers, 4 / 3 alone would be 1. The bitrate also ends the stream's name, as in
    // "qbox/presenter800".
    for (const auto& [height, kbitPerSecond] : {std::pair(120, 300), {240, 800}, {360, 1500}}) {
        const auto rate = QString::number(kbitPerSecond);
        _presenter.emplace_back(recordings, u"qbox/presenter"_s + rate,
                                TestMovie{.width = height * 4 / 3,
                                          .height = height,
                                          .framesPerSecond = 10,
                                          .seconds = 60,
                                          .options = {"-preset", "ultrafast"},
                                          .kbitPerSecond = kbitPerSecond,
                                          .title = rate + u" kbit per second"_s});
    }
    script.teach("the recording is ready", [this](const auto&) {
        for (auto& variant : _presenter)
            variant.make();
    });
}

}  // namespace aulivo::service
