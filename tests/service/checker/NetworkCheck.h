#pragma once

#include <list>

#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"

namespace aulivo::service {

/// What clients need to check their network: the settings, a picture, and the application "checker" with an object of
/// known size and a stream of each bandwidth. The streams are there once somebody has asked for the settings and ffmpeg
/// has made them.
class NetworkCheck {
public:
    explicit NetworkCheck(RtmpServer& server);

    void set(const QString& key, const Value& value) { _settings.set(key, value); }  ///< for checks from now on
    [[nodiscard]] const Value& settings() const { return _settings; }
    void makeStreams();
    [[nodiscard]] bool hasStreams() const;

private:
    void offerObject();
    void offerStreams();

    RtmpApplication& _application;
    Value _settings;
    std::list<RecordedMovie> _streams;
};

}  // namespace aulivo::service
