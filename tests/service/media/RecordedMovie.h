#pragma once

#include "service/media/KeptMovie.h"

namespace aulivo::service {

class RtmpApplication;

/// A test movie among a server's recordings, made when it is first wanted.
class RecordedMovie {
public:
    RecordedMovie(RtmpApplication& server, QString name, TestMovie movie);

    void make(const std::function<void()>& whenReady = [] {});  ///< at once when it is there already

private:
    RtmpApplication& _server;
    QString _name;
    KeptMovie _movie;
};

}  // namespace aulivo::service
