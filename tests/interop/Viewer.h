#pragma once

#include <QStringList>

#include "service/net/SlowLine.h"

namespace aulivo {

class PlayStream;
class RtmpConnection;
class VideoPicture;

namespace testing {

/// Somebody who watches a ClockFilm over a slow line and goes to and fro in it. Complains when he sees or hears another
/// place than the one he has asked for, waits longer for it than the line explains, or is thrown out.
class Viewer final : public Object {
public:
    Viewer(quint16 serverPort, QString film, double megabitsPerSecond, double oneWayMs = 20);
    ~Viewer() override;

    [[nodiscard]] bool arrives();  ///< at the server

    void enter(double second);  ///< as a recording is entered: it begins, and goes there
    void seek(double second);
    void pause();
    void resume();
    void setBufferTime(double seconds);
    void loseLine(double seconds);  ///< for so long nothing goes through

    [[nodiscard]] bool isPaused() const { return _isPaused; }
    [[nodiscard]] double second() const;
    [[nodiscard]] bool isThere() const { return _hasSeen && _hasHeard; }  ///< where he wanted to go last
    /// All that he has done, and what came of it in the end; empty while he is content.
    [[nodiscard]] const QString& complaint() const { return _complaint; }

protected:
    void initialize() override;

private:
    void expect(double second, const QString& what);
    void attend();
    void listen(double passedMs);
    void look();
    void compare(const QString& what, int momentMs);
    void complain(const QString& what);

    QString _film;
    double _bytesPerSecond;
    std::shared_ptr<service::SlowLine> _line;
    std::shared_ptr<RtmpConnection> _connection;
    std::shared_ptr<PlayStream> _stream;
    std::shared_ptr<const VideoPicture> _lastPicture;
    QStringList _story;
    QString _complaint;
    Schedule::Ticket _next = 0;

    double _attendedMs = 0;
    double _placeMs = 0;  // that he wants to see
    double _askedAtMs = 0;
    double _patienceMs = 0;
    double _servedMs = 0;  // the time in which he could be served; the next ones are of it
    double _seenAtMs = 0;
    double _heardAtMs = 0;
    bool _hasSeen = false;
    bool _hasHeard = false;
    bool _isPaused = false;
};

}  // namespace testing
}  // namespace aulivo
