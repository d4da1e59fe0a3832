#pragma once

#include <QProcess>
#include <functional>

#include "service/media/TestMovie.h"

namespace aulivo::service {

class RtmpApplication;

/// A test movie among a server's recordings, made when it is first wanted, and kept in the system's temporary folder
/// for the next service.
class RecordedMovie {
public:
    RecordedMovie(RtmpApplication& server, QString name, TestMovie movie);
    ~RecordedMovie();
    RecordedMovie(const RecordedMovie&) = delete;
    RecordedMovie& operator=(const RecordedMovie&) = delete;

    void make(std::function<void()> whenReady = {});  ///< at once when it is there already

private:
    void made();
    void offer();

    RtmpApplication& _server;
    QString _name;
    TestMovie _movie;
    QString _file;
    QString _unfinishedFile;  // while it is made
    QProcess _ffmpeg;
    std::function<void()> _whenReady;
};

}  // namespace aulivo::service
