/*
 * Writes down the events of a recorded seminar as lists that start with a numeric code and a time.
 * Callers give seconds, the lists hold milliseconds. Events go into separate lists for video, page
 * changes, chat and the single pages, in the order of the calls: nothing sorts them by time.
 */
#include "service/contents/RecordedScene.h"

namespace aulivo::service {
namespace {

// presents(2, "Ann", 1, 0.5) becomes [101, 2000, "Ann", "presenter_1", 500].
Value entry(int code, double seconds, const RecordedScene::Fields& fields)
{
    auto entry = Value::list({code, seconds * 1000});
    for (const Value& field : fields)
        entry.append(field);
    return entry;
}

}  // namespace

// Chapters have no code: the time comes first, then the title.
void RecordedScene::chapter(double at, const QString& title)
{
    _chapters.append(Value::list({at * 1000, title}));
}

void RecordedScene::video(double at, int code, const Fields& fields)
{
    _video.append(entry(code, at, fields));
}

void RecordedScene::presents(double at, const QString& who, int stream, double from)
{
    video(at, 101, {who, u"presenter_%1"_s.arg(stream), from * 1000});
}

// The end is an event of its own, with an empty name and the stream number 0.
void RecordedScene::stopsPresenting(double at)
{
    video(at, 102, {"", "presenter_0", 0});
}

void RecordedScene::speaks(double at, const QString& who, int stream, double from)
{
    video(at, 103, {who, u"audience_%1"_s.arg(stream), from * 1000});
}

void RecordedScene::stopsSpeaking(double at)
{
    video(at, 104, {"", "audience_0", 0});
}

void RecordedScene::goesAway(double at, const QString& who, bool isAway)
{
    video(at, 105, {who, isAway});
}

void RecordedScene::mutes(double at, const QString& who, bool isMuted)
{
    video(at, 106, {who, isMuted});
}

void RecordedScene::hides(double at, const QString& stream, bool isHidden)
{
    video(at, 110, {stream, isHidden});
}

void RecordedScene::standsInAs(double at, int avatarType)
{
    video(at, 111, {avatarType, ""});
}

void RecordedScene::sharesDesktop(double at, bool isCamera)
{
    video(at, 107, {"Desktop", "sharing_0", 1024, 768, nullptr, nullptr, 500, 5, isCamera ? 1 : 0, 1, 0});
}

// Has the same code as sharing; what tells them apart is the last field but one, 1 while the
// desktop is shared and 0 here.
void RecordedScene::closesDesktop(double at)
{
    video(at, 107, {"Desktop", "sharing_0", 1024, 768, nullptr, nullptr, 500, 5, 0, 0, 0});
}

void RecordedScene::movie(double at, MovieState state, double position, bool withPresenter)
{
    video(at, 109, {"movie", state, position * 1000, withPresenter});
}

void RecordedScene::turnsTo(double at, int page)
{
    _pageChanges.append(entry(301, at, {page}));
}

void RecordedScene::does(double at, int page, int code, const Fields& fields)
{
    auto& events = _pages[page];
    // The first event of a page finds no list yet, so one is created before anything is appended.
    if (events.isMissing())
        events = Value::list();
    events.append(entry(code, at, fields));
}

// The two null fields keep the name and the text at their places in the entry.
void RecordedScene::says(double at, const QString& who, const QString& text)
{
    _chat.append(entry(201, at, {nullptr, who, nullptr, text}));
}

}  // namespace aulivo::service
