#pragma once

#include <QProcess>
#include <functional>

#include "service/media/TestMovie.h"

namespace aulivo::service {

/// A test movie in a file, made when it is first wanted, and kept among the user's cached files for the next service.
/// Where nothing can be kept, it lasts as long as the program.
class KeptMovie {
public:
    explicit KeptMovie(TestMovie movie);
    ~KeptMovie();
    KeptMovie(const KeptMovie&) = delete;
    KeptMovie& operator=(const KeptMovie&) = delete;

    void make(std::function<void()> whenReady);  ///< at once when it is there already
    [[nodiscard]] const QString& file() const { return _file; }
    [[nodiscard]] double seconds() const { return _movie.seconds; }

private:
    void made();

    TestMovie _movie;
    QString _file;
    QString _unfinishedFile;  // while it is made
    QProcess _ffmpeg;
    std::function<void()> _whenReady;
};

}  // namespace aulivo::service
