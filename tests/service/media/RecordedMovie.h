#pragma once

#include <QProcess>
#include <QTemporaryDir>
#include <functional>

#include "service/media/TestMovie.h"

namespace aulivo::service {

class RtmpApplication;

/// A test movie among a server's recordings, made when it is first wanted.
class RecordedMovie {
public:
    RecordedMovie(RtmpApplication& server, QString name, TestMovie movie);
    ~RecordedMovie();
    RecordedMovie(const RecordedMovie&) = delete;
    RecordedMovie& operator=(const RecordedMovie&) = delete;

    void make(std::function<void()> whenReady = {});  ///< at once when it is there already

private:
    void finished();

    RtmpApplication& _server;
    QString _name;
    TestMovie _movie;
    QTemporaryDir _folder;
    QProcess _ffmpeg;
    std::function<void()> _whenReady;
};

}  // namespace aulivo::service
