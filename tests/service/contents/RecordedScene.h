#pragma once

#include "runtime/value/Value.h"

namespace aulivo::service {

/// What happened in one scene of a recorded seminar. Times are seconds into the scene and must not go back.
class RecordedScene {
public:
    using Fields = std::vector<Value>;

    RecordedScene(double seconds, QString title) : _seconds(seconds), _title(std::move(title)) {}

    void chapter(double at, const QString& title);

    // Who is seen; `stream` counts the recorded files of that kind, `from` the seconds that its file begins earlier
    void presents(double at, const QString& who, int stream = 0, double from = 0);
    void stopsPresenting(double at);
    void speaks(double at, const QString& who, int stream = 0, double from = 0);
    void stopsSpeaking(double at);
    void goesAway(double at, const QString& who, bool isAway = true);
    void mutes(double at, const QString& who, bool isMuted = true);
    void hides(double at, const QString& stream, bool isHidden = true);  ///< "presenter_0"
    void standsInAs(double at, int avatarType);

    // What else is seen
    void sharesDesktop(double at, bool isCamera = false);
    void closesDesktop(double at);
    enum MovieState { Gone = 0, Paused = 1, Over = 2, Plays = 16 };
    void movie(double at, MovieState state, double position = 0, bool withPresenter = true);

    // The board
    void turnsTo(double at, int page);
    void does(double at, int page, int code, const Fields& fields = {});  ///< 503: a pen line begins, …

    void says(double at, const QString& who, const QString& text);

private:
    friend class RecordedSeminar;

    void video(double at, int code, const Fields& fields);

    double _seconds;
    QString _title;
    Value _chapters = Value::list();
    Value _video = Value::list();
    Value _pageChanges = Value::list();
    std::map<int, Value> _pages;  // what is done on each
    Value _chat = Value::list();
};

}  // namespace aulivo::service
