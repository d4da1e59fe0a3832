/*
 * Each call of findsLoss() moves the inquiry on by one step. While the stream is heard, hear()
 * records it and drops the question; in a silence a question is opened once dueMs() has passed,
 * and later calls read its answer. That ends in a reported loss or in believe(), which puts off
 * the next question. Points in time are milliseconds of one clock, while the stream gives its
 * buffer time and silences in seconds.
 */
#include "foundation/video/SilenceInquiry.h"

#include <algorithm>
#include <array>

#include "foundation/video/StreamQuestion.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {

using Answer = StreamQuestion::Answer;

SilenceInquiry::SilenceInquiry(QString streamName) : _streamName(std::move(streamName)) {}
// Defined here because the header only declares StreamQuestion, and the unique_ptr needs the whole
// type to delete it.
SilenceInquiry::~SilenceInquiry() = default;

bool SilenceInquiry::isSilent(const PlayStream& stream)
{
    constexpr double seconds = 5;
    return stream.secondsUnheard() >= seconds;
}

bool SilenceInquiry::findsLoss(const PlayStream& stream, bool doOthersCome)
{
    constexpr double pauseMs = 10'000;
    if (!stream.isAwaited() || !isSilent(stream)) {
        hear(stream);
        return false;
    }
    // An answer about something else than what is played now would say nothing.
    if (_question && !_question->asksForSameAs(stream))
        rest();
    const Answer given = _question ? _question->answer() : Answer::None;
    const bool isLost = given == Answer::Stream || (given == Answer::Nothing && !doOthersCome);
    if (isLost || (!doOthersCome && !StreamQuestion::mayBeAsked(stream) && isTooLong())) {
        _question = nullptr;
        _foundAtMs = clock::now();
        // With a buffer of 2 seconds the next question waits at least 12,000 ms, so that a new
        // start has time to be heard.
        _nextQuestionMs = _foundAtMs + pauseMs + 1000 * stream.bufferTime();
        return true;
    }
    // Runs once for each question, though the answer is read again and again. The question stays
    // open, as a stream may still follow the greeting.
    if (given != Answer::None && !std::exchange(_isAnswered, true))
        believe(given == Answer::Greeting);
    if ((!_question || _isAnswered) && StreamQuestion::mayBeAsked(stream) && clock::now() >= dueMs())
        ask(stream);
    return false;
}

/// For who can't be asked about, unless he was never heard.
bool SilenceInquiry::isTooLong() const
{
    constexpr double longestBreakMs = 120'000;
    const double breakMs = _heardAtMs > 0 ? longestBreakMs : 0;
    return clock::now() >= std::max(dueMs(), _heardAtMs + breakMs);
}

bool SilenceInquiry::blamesServer(const PlayStream& stream) const
{
    constexpr double searchMs = 15'000;  // in which it is begun anew, and should come
    const double now = clock::now();
    const bool isCarried = stream.isGreeted() || stream.arrivesSinceMs() > 0;
    const bool isSearched = now < _foundAtMs + searchMs + 1000 * stream.bufferTime();
    return stream.isAwaited() && !isCarried && (isSearched || now >= dueMs());
}

void SilenceInquiry::rest()
{
    _question = nullptr;
    _isExplained = true;
}

void SilenceInquiry::lossReported()
{
    ++_reports;
    _reportedAtMs = clock::now();
}

void SilenceInquiry::forget()
{
    _nextQuestionMs = 0;
    _longestSilenceMs = 0;
    _reports = 0;
}

void SilenceInquiry::hear(const PlayStream& stream)
{
    constexpr double longestSpeechSeconds = 30;  // without a pause for breath and thought
    _question = nullptr;
    // Returns before _heardAtMs is set: a stream started anew that has brought nothing yet must
    // not clear the reports.
    if (stream.isAwaited() && stream.arrivesSinceMs() == 0)
        return;  // it has just begun
    const double now = clock::now();
    const double before = std::exchange(_heardAtMs, now);
    // The exchange stands first so that the mark is cleared in any case. The length is the gap
    // between two calls of hear(), which go on for the first 5 seconds of a silence: one of 40
    // seconds counts as about 35.
    if (!std::exchange(_isExplained, false) && before > 0)
        _longestSilenceMs = std::max(_longestSilenceMs, now - before);
    _nextQuestionMs = 0;
    _reports = 0;
    _mayPause = !stream.isGreeted() && stream.secondsSteady() < longestSpeechSeconds;
    if (stream.secondsSteady() >= 2 * longestSpeechSeconds)
        forget();
}

void SilenceInquiry::ask(const PlayStream& stream)
{
    _isAnswered = false;
    // Closes the old question first; the assignment alone would open the new one while the old
    // still exists.
    _question = nullptr;
    _question = StreamQuestion::ask(_streamName, stream);
}

/// It is asked again before long: what is lost together with the question comes only by the next one.
void SilenceInquiry::believe(bool isGreeted)
{
    constexpr double pauseMs = 15'000;  // many watch
    if (isGreeted)
        forget();
    _isExplained |= isGreeted;
    // Must follow forget(), which sets this to 0.
    _nextQuestionMs = clock::now() + pauseMs;
}

double SilenceInquiry::dueMs() const
{
    constexpr double usualPauseMs = 30'000;
    constexpr double longer = 1.25;                                              // than any before
    constexpr std::array<double, 5> pausesMs{0, 5000, 10'000, 30'000, 240'000};  // after so many reports
    // The latest of three limits counts. After a longest silence of 35,000 ms it is at least
    // 43,750 ms since the stream was heard; after two reports at least 10,000 ms since the last
    // one, and from the fourth report on 240,000 ms.
    return std::max({_nextQuestionMs, _heardAtMs + std::max(longer * _longestSilenceMs, _mayPause ? usualPauseMs : 0),
                     _reportedAtMs + pausesMs[std::min(_reports, pausesMs.size() - 1)]});
}

}  // namespace aulivo
