#pragma once

#include <list>

#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What the server "recordings" has of a past seminar: its presenter in three bitrates, each in a picture of its own
/// size. They are there once the script has said "the recording is ready" and ffmpeg has made them.
class Recordings {
public:
    Recordings(RtmpServer& server, Script& script);

private:
    std::list<RecordedMovie> _presenter;
};

}  // namespace aulivo::service
