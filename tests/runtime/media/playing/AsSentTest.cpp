/*
 * Plays simulated transmissions and recordings to a Listener and compares the moments it heard and
 * saw with those that were sent. For live talks, a function from the time of sending to the time
 * of arrival stands for the line, and Listener::present takes one for sound and one for pictures.
 * For recordings, FilmServer reads the commands which the stream has left in the channel, answers
 * them after a delay and sends messages of its film. Its serve() must be called for time to go on,
 * since it moves server and listener in turn by the same steps. Most cases are drawn from a Chance
 * with a known seed, so a changed order of draws changes the case that a seed stands for.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <random>
#include <set>

#include "Listener.h"
#include "runtime/media/ClockMedia.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/PictureFeed.h"

namespace aulivo {
namespace {

using testing::Habits;
using testing::Listener;
namespace clockMedia = testing::clockMedia;

// What is heard and seen, beside what was sent: whatever the encoder, the line and the user do, in any order.

class Chance {
public:
    explicit Chance(int seed) : _random(static_cast<unsigned>(seed)) {}

    // Both ends may come up.
    int between(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }
    // With 0 it never happens, with 100 always, as the number drawn lies between 1 and 100.
    bool happens(int percent) { return between(1, 100) <= percent; }
    // An entry that is listed repeatedly comes up more often: {0, 0, 0, 3'600'000} gives 0 three
    // times out of four. The list must not be empty, or the range would end before it begins.
    int oneOf(const std::vector<int>& all) { return all[static_cast<std::size_t>(between(0, std::ssize(all) - 1))]; }

private:
    std::mt19937 _random;
};

/// The same ones each time; others with --gtest_random_seed=NUMBER.
std::vector<int> seeds(int count)
{
    std::vector<int> all;
    // Neighbouring seeds share no case: for a count of 6, a random seed of 2 gives 12 to 17, and 3
    // begins with 18.
    for (int i = 0; i < count; ++i)
        all.push_back(GTEST_FLAG_GET(random_seed) * count + i);
    return all;
}

/// Nothing comes for a while, then all at once, from the server's queues for sound and pictures.
struct Stall {
    int beginMs;
    int endMs;
    // Added to endMs for sound and pictures separately, so one may still be stuck for 100 ms when
    // the other is there again.
    int soundAfterMs;
    int picturesAfterMs;
};

// One live transmission: the habits of its encoder and the stalls of its line. All draws are made
// in the constructor, so tests that build it first from the same seed get the same transmission.
struct Transmission {
    explicit Transmission(Chance& chance)
    {
        habits.keyFrameInterval = chance.oneOf({25, 50, 250});
        habits.soundCountsFrom = chance.oneOf({0, 0, 0, 3'600'000});
        if (habits.soundCountsFrom == 0) {  // else nobody could know what belongs together
            habits.pictureLate = chance.oneOf({0, 0, 50, 150, 300, 600});
            habits.burst = chance.oneOf({0, 0, 100, 250});
        }
        clumpMs = chance.oneOf({1, 30, 70});
        // The first stall begins at 7 s, the others 8 to 12 s after the one before and before 30
        // s, which makes two or three. As none lasts longer than 2 s, there is time to recover
        // between them and after the last.
        for (int ms = 7000; ms < lengthMs - 8000; ms += chance.between(8000, 12'000)) {
            const int endMs = ms + chance.between(100, 2000);
            stalls.push_back({ms, endMs, chance.oneOf({0, 0, 100}), chance.oneOf({0, 0, 100})});
        }
    }

    [[nodiscard]] testing::Network line(int Stall::* afterMs) const
    {
        // Copies the whole transmission, so the function may outlive it.
        return [*this, afterMs](double sentMs) {
            // Rounds up to the next clump: with clumps of 30 ms, what is sent at 61 comes at 90.
            const double usualMs = std::ceil(sentMs / clumpMs) * clumpMs;
            // The extra wait belongs to the stall. If it lasts from 7000 to 8000 and sound waits
            // 100 more, what would come at 7020 comes at 8100, and so does what would come at
            // 8050. Without that, the later message would overtake the earlier one.
            const auto isMeant = [&](const Stall& stall) {
                return usualMs >= stall.beginMs && usualMs < stall.endMs + stall.*afterMs;
            };
            const auto stall = std::ranges::find_if(stalls, isMeant);
            return stall == stalls.end() ? usualMs : stall->endMs + (*stall).*afterMs;
        };
    }

    /// So long it has stalled twice: this much may stay in hand for the next time.
    [[nodiscard]] int reserveMs(int nowMs) const
    {
        // Two zeros, so that there is a second entry even before any stall is over.
        std::vector<int> lengths{0, 0};
        for (const auto& [beginMs, endMs, soundAfterMs, picturesAfterMs] : stalls) {
            if (endMs <= nowMs)
                lengths.push_back(endMs + soundAfterMs - beginMs + habits.burst + clumpMs);
        }
        // The second longest counts: after stalls of 1000 and 700 it is 700, and after a single
        // one it is 0, as that needn't happen again.
        std::ranges::sort(lengths, std::greater());
        return lengths[1];
    }

    static constexpr int lengthMs = 38'000;
    Habits habits;
    int clumpMs = 1;  // networks carry several messages together
    std::vector<Stall> stalls;
};

/// Of a talk, up to now. Seams are no gaps.
int leftOutMs(const Listener& listener)
{
    constexpr int seamMs = 30;
    int leftOut = 0;
    const auto& heard = listener.allHeard();
    // Begins with the second piece, so nothing or a single piece heard means nothing left out.
    for (std::size_t i = 1; i < heard.size(); ++i) {
        const int stepMs = heard[i].momentMs - heard[i - 1].momentMs;
        EXPECT_GE(stepMs, -seamMs) << "heard twice, at " << heard[i].atMs;
        // A step above the seam counts in full, with the usual distance between two pieces in it.
        // Steps back aren't subtracted; beyond the seam they fail the test above.
        leftOut += stepMs > seamMs ? stepMs : 0;
    }
    return leftOut;
}

// Compares the delay just before each stall with that 3 s after its end. By then the listener must
// have caught up, by playing faster or by leaving something out, but may keep a reserve if the
// line has stalled like this before.
TEST(AsSent, talksAreInTimeAgainSoonAfterAStall)
{
    constexpr int soonMs = 3000;
    constexpr int madeUpMs = 400;  // at least, by playing faster
    constexpr int mostReserveMs = 800;
    for (const int seed : seeds(6)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        const Transmission sent(chance);
        Listener listener;
        listener.present(sent.lengthMs, sent.habits, sent.line(&Stall::soundAfterMs),
                         sent.line(&Stall::picturesAfterMs));
        int nowMs = 0;
        // Turns a moment into the time still to pass: after 7000, a call with 11'000 attends for
        // 4000.
        const auto attendUntil = [&](int ms) { listener.attend(ms - std::exchange(nowMs, ms)); };
        for (const auto& [beginMs, endMs, soundAfterMs, picturesAfterMs] : sent.stalls) {
            SCOPED_TRACE(beginMs);
            // Rounded down to steps of 20 ms, so the usual delay is taken before the stall can
            // have an effect: 15'013 becomes 15'000.
            attendUntil(beginMs / 20 * 20);
            const int usualDelayMs = listener.delayMs;
            const int leftOutBefore = leftOutMs(listener);
            EXPECT_LE(std::abs(listener.lipsOffMs), 100);
            attendUntil((endMs + soonMs) / 20 * 20);
            // Counts the stall that has just ended, too, so the second one already justifies a
            // reserve, up to 800 ms.
            const int reserveMs = std::min(sent.reserveMs(endMs), mostReserveMs);
            EXPECT_LE(listener.delayMs, std::max(usualDelayMs, reserveMs) + 150) << "stalled for " << endMs - beginMs;
            EXPECT_LE(std::abs(listener.lipsOffMs), 100);
            // A stall of 2000 ms with 100 more for the pictures may cost 2100 - 400 = 1700 ms of
            // the talk, one of 300 ms nothing at all.
            EXPECT_LE(leftOutMs(listener) - leftOutBefore,
                      std::max(0, endMs + std::max(soundAfterMs, picturesAfterMs) - beginMs - madeUpMs));
        }
    }
}

/// Some converters and relays send all of a while together. A plain buffer that holds as much is silent where one comes
/// later than usual.
TEST(AsSent, talksMissNothingWhereAllComesInBursts)
{
    // Until then the listener may learn what the line is like; silence and omissions count from
    // there.
    constexpr int knownAfterMs = 12'000;
    // The last burst comes at or after this moment. What is sent after it arrives at once.
    constexpr int evenAfterMs = 25'000;
    constexpr int lengthMs = 38'000;
    for (const int seed : seeds(10)) {
        Chance chance(seed);
        const int usualMs = chance.between(300, 2000);
        // At most a tenth of the usual wait, so each wait stays positive and the loop below comes
        // to its end.
        const int unrestMs = chance.oneOf({0, usualMs / 10});
        const bool hasPictures = chance.happens(70);
        SCOPED_TRACE(::testing::Message() << seed << ": each " << usualMs << " ms, give or take " << unrestMs);
        std::set<double> bursts{0};
        int longestMs = 0;
        int plainSilenceMs = 0;
        while (*bursts.rbegin() < evenAfterMs) {
            const int waitMs = usualMs + chance.between(-unrestMs, unrestMs);
            bursts.insert(*bursts.rbegin() + waitMs);
            longestMs = std::max(longestMs, waitMs);
            // A plain buffer that holds one usual wait runs dry for as long as a burst is late:
            // with 1000 ms as usual, a wait of 1080 adds 80. An early burst makes up for nothing,
            // hence the 0.
            plainSilenceMs += *bursts.rbegin() > knownAfterMs ? std::max(0, waitMs - usualMs) : 0;
        }
        const auto line = [&](double sentMs) {
            // The first burst strictly after the sending: with bursts at 1000 and 2100, what is
            // sent at 999 comes at 1000, but what is sent at 1000 comes at 2100. The millionth
            // added keeps the messages of one burst in the order they were sent.
            const auto burst = bursts.upper_bound(sentMs);
            return (burst == bursts.end() ? sentMs : *burst) + sentMs / 1e6;  // in order
        };
        Listener listener;
        // Pictures that arrive at infinity never come, which leaves a talk with sound alone.
        listener.present(lengthMs, {}, line, [&](double sentMs) { return hasPictures ? line(sentMs) : INFINITY; });
        listener.attend(knownAfterMs);
        const int leftOutBefore = leftOutMs(listener);
        listener.forgive();
        listener.attend(evenAfterMs - knownAfterMs);
        constexpr int blockMs = 20;  // that a device fetches may begin where a burst isn't quite there
        EXPECT_LE(listener.silenceMs, plainSilenceMs + blockMs);
        // The delay has to cover the longest wait there was, with 150 ms to spare.
        EXPECT_LE(listener.delayMs, longestMs + 150);
        // Ends at 37 s, while the transmission still goes on. The line is even by now, so the
        // delay must go down without a word being left out.
        listener.attend(lengthMs - evenAfterMs - 1000);
        EXPECT_EQ(leftOutMs(listener), leftOutBefore);
        EXPECT_LE(listener.delayMs, 850) << "likewise, but for the reserve of a line that falters";
    }
}

// The seeds are those of talksAreInTimeAgainSoonAfterAStall, and so are the transmissions. Here
// the delay may grow up to 2700 ms instead, but nothing at all may be left out.
TEST(AsSent, allIsHeardByWhoOnlyWatches)
{
    for (const int seed : seeds(6)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        const Transmission sent(chance);
        Listener listener(0.3, 6.5);
        listener.present(sent.lengthMs, sent.habits, sent.line(&Stall::soundAfterMs),
                         sent.line(&Stall::picturesAfterMs));
        listener.attend(sent.lengthMs);
        EXPECT_EQ(leftOutMs(listener), 0);
        EXPECT_LE(std::abs(listener.lipsOffMs), 100);
        EXPECT_LE(listener.delayMs, 2700);
    }
}

/// Sends a recording as servers do: some seconds ahead, and from the key frame before the place that was asked for.
class FilmServer {
public:
    struct Customs {
        int keyFrameInterval = 25;       ///< of the film, in pictures
        bool takesNextKeyFrame = false;  ///< and not the last one before the place
        Chance* mood = nullptr;          ///< by which it takes a while for each answer, and refuses to go elsewhere
        bool hasOwnClock = false;        ///< which counts from where it begins, and says where it goes on after a rest
        bool tellsKeyFrames = false;
        int delayMs = 0;                                                      ///< until a command is there
        int lateMs = 0;                                                       ///< so long it looks for a place
        int pauseMs = 0;                                                      ///< between what it sends
        std::function<bool(int ms)> moves = [](int /*ms*/) { return true; };  ///< its picture
        // Takes over what is given for moves, which therefore has to be declared first. Whoever
        // sets only moves makes the sound follow it.
        std::function<bool(int ms)> sounds = moves;
    };

    FilmServer(Listener& listener, int lengthMs, const Customs& customs) : _listener(listener), _customs(customs)
    {
        // Sound goes in before the pictures, and a multimap keeps equal keys in the order of
        // insertion. So sound comes before the picture of the same moment, which goTo() relies on.
        for (int ms = 0; ms < lengthMs; ms += soundMs) {
            if (customs.sounds(ms))
                _film.emplace(ms, clockMedia::soundFrom(ms, soundMs));
        }
        for (auto& picture : clockMedia::pictures(lengthMs, customs.keyFrameInterval, customs.moves))
            _film.emplace(picture.timestamp, std::move(picture));
        // Nothing is due until a play command has been obeyed.
        _next = _film.end();
    }

    /// While the listener attends.
    void serve(int forMs)
    {
        // Goes by whole steps: 30 ms become 40, and 0 does nothing. The server acts first, so the
        // listener can attend to what was sent in the same step.
        for (int passedMs = 0; passedMs < forMs; passedMs += stepMs) {
            goOn(stepMs);
            _listener.attend(stepMs);
        }
    }

    [[nodiscard]] bool isPaused() const { return _isPaused; }
    [[nodiscard]] double soughtMs() const { return _soughtMs; }    ///< where it was sent last and went
    [[nodiscard]] bool hasRefused() const { return _hasRefused; }  ///< to go elsewhere since

    static constexpr int stepMs = 20;

private:
    static constexpr int soundMs = 20;

    // One step: obeys the commands whose time has come, moves the film's clock on, then sends what
    // is due by it.
    void goOn(int passedMs)
    {
        // A server with its own clock sends as far ahead as the buffer length the channel was
        // told, others always 5 s.
        const double aheadMs = _customs.hasOwnClock ? _channel.bufferLength : 5000;
        constexpr int mostAtOnce = 50;
        _nowMs += passedMs;
        // Notes when new commands will be there, then tells whether the next one may be obeyed. It
        // has to look again before each command: an answer can make the stream write another at
        // once, which would have no entry in _heardAtMs yet.
        const auto isNext = [this] {
            while (std::ssize(_heardAtMs) < _channel.commands.size())  // what it says may be answered at once
                _heardAtMs.push_back(_nowMs + _customs.delayMs);
            return _nowMs >= std::max(_readyAtMs, _heardAtMs[_obeyed]);
        };
        // The size is checked first, as isNext() looks up the entry of the command at _obeyed. One
        // that isn't due holds up all behind it, so they are obeyed in order.
        for (; _obeyed < _channel.commands.size() && isNext(); ++_obeyed) {
            obey(_channel.commands[_obeyed]);
            _readyAtMs = _nowMs + (_customs.mood ? _customs.mood->oneOf({0, 0, 100, 700}) : 0);
        }
        _playedMs += _isPaused ? 0 : passedMs;
        // The clock above has already moved, so it also runs while the server still looks for the
        // place.
        if (_isPaused || _nowMs < _sendsAtMs)
            return;
        const auto isDue = [&] { return _next != _film.end() && _next->first <= _playedMs + aheadMs; };
        // At most 50 messages a step, which is a second of film if there is only sound. With a
        // pause set, the whole batch still goes out, and the next one waits.
        for (int sent = 0; sent < mostAtOnce && isDue(); ++sent, ++_next) {
            _channel.onMedia(_next->second);
            _sendsAtMs = _nowMs + _customs.pauseMs;
        }
    }

    void obey(const QString& command)
    {
        // The last argument is the place: "pause(true,1200)" gives 1200. It is read before
        // anything is answered, since an answer may make the stream add to the commands that this
        // one belongs to.
        const double ms = command.section(u'(', 1).chopped(1).section(u',', -1).toDouble();
        if (command.startsWith(u"play(film"_s)) {
            _channel.status("NetStream.Play.Start");
            if (_customs.tellsKeyFrames)
                _channel.onData({u"onMetaData"_s, Value::record({{u"keyframes"_s, keyFrames()}})}, 0);
            // goTo() looks behind the place it is given, so with 0 a server that takes the next
            // key frame would skip the one at 0.
            goTo(-1);  // its first key frame isn't left out
        } else if (command.startsWith(u"seek("_s)) {
            // Set anew by each seek, so it tells about the last one only. A refusal leaves both
            // the place sought and what is sent next as they were.
            _hasRefused = _customs.mood && !_customs.takesNextKeyFrame && _customs.mood->happens(20);
            _channel.status(_hasRefused ? "NetStream.Seek.Failed" : "NetStream.Seek.Notify");
            if (_hasRefused)
                return;
            goTo(_soughtMs = ms);
            _sendsAtMs = _nowMs + _customs.lateMs;
        } else if (command.startsWith(u"pause("_s)) {
            _isPaused = command.startsWith(u"pause(true"_s);
            _channel.status(_isPaused ? "NetStream.Pause.Notify" : "NetStream.Unpause.Notify");
            // With its own clock, the server ignores the place in the command and goes on from
            // where that clock stopped; goTo() then moves it to a key frame.
            if (!_isPaused)
                goTo(_customs.hasOwnClock ? _playedMs : ms);
        }
    }

    // Takes an entry of the film as it is, to serve as a condition for std::find_if. Sound and
    // bodies that can't be parsed count as no key frame.
    static bool isKeyFrame(const std::pair<const int, RtmpMessage>& entry)
    {
        const RtmpMessage& message = entry.second;
        const auto tag = message.type == RtmpMessage::Type::Video ? VideoTag::parse(message.body) : std::nullopt;
        return tag && tag->isKeyFrame;
    }

    [[nodiscard]] Value keyFrames() const
    {
        // In seconds, while the film counts in milliseconds.
        std::vector<Value> seconds;
        for (const auto& entry : _film) {
            if (isKeyFrame(entry))
                seconds.emplace_back(entry.first / 1000.0);
        }
        return Value::record({{u"times"_s, Value::list(seconds)}});
    }

    // With a key frame each 1000 ms, 12'345 leads to the one at 12'000, or to 13'000 if the server
    // takes the next. One exactly at the place is found by the first kind and passed over by the
    // second. Where there is none before, as in a film without pictures, it goes on with the first
    // message after the place; where none follows, nothing more is sent.
    void goTo(double ms)
    {
        _playedMs = ms;
        _next = _film.upper_bound(static_cast<int>(ms));
        if (_customs.takesNextKeyFrame)
            _next = std::find_if(_next, _film.end(), isKeyFrame);
        else if (const auto last = std::find_if(std::reverse_iterator(_next), _film.rend(), isKeyFrame);
                 last != _film.rend())
            _next = std::prev(last.base());
        // Back to the first message of that moment, which is the sound put in before the picture.
        if (_next != _film.end())
            _next = _film.lower_bound(_next->first);  // with its sound
        // Its clock begins at the key frame. For other servers it begins at the place asked for,
        // though they send from before it.
        if (_customs.hasOwnClock && _next != _film.end())
            _playedMs = _next->first;
    }

    Listener& _listener;
    testing::ScriptedChannel& _channel = *_listener.channel;
    std::multimap<int, RtmpMessage> _film;
    // Points into _film, which stays unchanged after the constructor.
    std::multimap<int, RtmpMessage>::iterator _next;
    const Customs _customs;
    // How many commands have been obeyed, and so the index of the next.
    qsizetype _obeyed = 0;
    int _nowMs = 0;
    // Before this no further command is obeyed, and before the next one nothing is sent.
    int _readyAtMs = 0;
    int _sendsAtMs = 0;
    std::deque<int> _heardAtMs;  // of each command
    // Where the film would be if played as it is sent; it stands still during a pause.
    double _playedMs = 0;
    double _soughtMs = 0;
    bool _hasRefused = false;
    bool _isPaused = false;
};

// The server sends from the key frame before the place, so the stream has to drop what lies
// between. In each round the first sound must be that of the place, and then all must follow
// without a gap.
TEST(AsSent, recordingsPlayWhereTheirUserHasGone)
{
    constexpr int filmMs = 39'000;
    for (const int seed : seeds(10)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        Listener listener;
        FilmServer server(listener, filmMs, {.keyFrameInterval = chance.oneOf({25, 100, 250})});
        listener.stream->play(u"film"_s, PlayRange::recorded());
        double place = 0;
        for (int i = 0; i < 8; ++i) {
            const std::size_t before = listener.allHeard().size();
            const int watchedMs = chance.between(40, 150) * FilmServer::stepMs;
            listener.forgive();
            server.serve(watchedMs);
            const std::vector heard(listener.allHeard().begin() + static_cast<std::ptrdiff_t>(before),
                                    listener.allHeard().end());
            ASSERT_FALSE(heard.empty()) << place;
            EXPECT_NEAR(heard.front().momentMs, place, 40);
            EXPECT_GT(heard.back().momentMs, place + watchedMs - 700) << "it takes a moment to begin";
            EXPECT_NEAR(heard.back().momentMs, listener.stream->time() * 1000, 40);
            // Equal to one step exactly, so a piece that is missing, doubled or out of order is
            // noticed.
            for (std::size_t j = 1; j < heard.size(); ++j)
                ASSERT_EQ(heard[j].momentMs - heard[j - 1].momentMs, clockMedia::soundStepMs) << "all, and in order";
            EXPECT_LE(listener.mostOffMs, 100);

            place = listener.stream->time() * 1000;
            const bool rests = chance.happens(50);
            if (rests) {
                listener.stream->pause();
                server.serve(chance.between(0, 100) * FilmServer::stepMs);
            }
            // Without a rest it always goes elsewhere. The last 6 s of the film are avoided as a
            // beginning, because a round watches up to 3 s.
            if (!rests || place > filmMs - 6000 || chance.happens(50)) {
                place = chance.between(0, filmMs - 6000);
                listener.stream->seek(place / 1000);
            }
            if (rests) {
                server.serve(chance.between(0, 50) * FilmServer::stepMs);
                listener.stream->resume();
            }
        }
    }
}

/// Some servers go on anywhere: nobody shall hear or see it.
TEST(AsSent, recordingsGoOnAfterARestAsIfThereHadBeenNone)
{
    constexpr int hardlyMissedMs = 200;
    constexpr int watchedMs = 28'000;
    // So much more film than is watched that its end isn't reached on the way.
    constexpr int behindThatMs = 30'000;
    for (const int seed : seeds(20)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        Listener listener;
        const int delayMs = chance.oneOf({0, 100, 300});
        FilmServer server(listener, watchedMs + behindThatMs,
                          {.keyFrameInterval = chance.oneOf({25, 100, 250}),
                           .takesNextKeyFrame = chance.happens(50),
                           .hasOwnClock = true,
                           .tellsKeyFrames = chance.happens(50),
                           .delayMs = delayMs});
        listener.stream->play(u"film"_s, PlayRange::recorded());
        server.serve(1000);
        while (listener.stream->time() * 1000 < watchedMs) {
            listener.forgive();
            server.serve(chance.between(500, 7000));
            EXPECT_LE(listener.silenceMs, hardlyMissedMs + 3 * delayMs);
            EXPECT_LE(listener.mostOffMs, hardlyMissedMs);
            // Pauses and resumes in quick succession, sometimes without a step between them, so
            // the server finds several commands at once.
            for (int i = chance.oneOf({0, 0, 1, 2}); i > 0; --i) {  // who can't make up their mind
                listener.stream->pause();
                server.serve(chance.between(0, 400));
                listener.stream->resume();
                server.serve(chance.between(0, 400));
            }
            listener.stream->pause();
            server.serve(chance.between(0, 3000));
            listener.stream->resume();
        }
        server.serve(1000);
        SCOPED_TRACE(listener.channel->commands.join(u", "_s).toStdString());
        const auto& heard = listener.allHeard();
        // Pieces before and after a rest are neighbours here, so this finds both what was skipped
        // and what was repeated.
        for (std::size_t i = 1; i < heard.size(); ++i)
            ASSERT_LE(std::abs(heard[i].momentMs - heard[i - 1].momentMs), hardlyMissedMs);
        EXPECT_GT(listener.seenShare(heard.front().momentMs, watchedMs), 0.99);
    }
}

/// What lies before a gap may still have its time to come.
TEST(AsSent, recordingsWithoutPicturesLoseNoWordToAPause)
{
    constexpr int speaksMs = 700;  // of each second
    constexpr int filmMs = 6000;
    // All in the third second, while there is speech, at different distances from the gap that
    // begins at 2700.
    for (const int pausedAtMs : {2100, 2300, 2500, 2600}) {
        SCOPED_TRACE(pausedAtMs);
        Listener listener;
        FilmServer server(listener, filmMs,
                          {.moves = [](int) { return false; }, .sounds = [](int ms) { return ms % 1000 < speaksMs; }});
        listener.stream->play(u"film"_s, PlayRange::recorded());
        // Single steps, so the pause comes no later than needed.
        while (listener.stream->time() * 1000 < pausedAtMs)
            server.serve(FilmServer::stepMs);
        listener.stream->pause();
        server.serve(1000);
        listener.stream->resume();
        server.serve(filmMs);
        for (int ms = 0; ms < filmMs; ms += 1000)
            EXPECT_GE(listener.heardShare(ms, ms + speaksMs), 0.9) << "from " << ms;
        // Between six seconds there are five gaps. leftOutMs() counts each from the beginning of
        // the last piece before it, hence the additional step.
        EXPECT_LE(leftOutMs(listener), (filmMs / 1000 - 1) * (1000 - speaksMs + clockMedia::soundStepMs));
    }
}

/// As a shared desktop does it, or somebody who says a word now and then.
TEST(AsSent, recordingsGoOnWhereNothingMovesAndShowWhatWasSeenLast)
{
    constexpr int filmMs = 90'000;
    for (const int seed : seeds(20)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        // Begins with true, so the search for the last picture always finds one, at the latest at
        // 0.
        std::vector<bool> moves;  // each 40 ms
        while (std::ssize(moves) * clockMedia::pictureStepMs < filmMs) {
            moves.insert(moves.end(), static_cast<std::size_t>(chance.oneOf({1, 1, 5, 50, 200})), true);
            moves.insert(moves.end(), static_cast<std::size_t>(chance.oneOf({10, 50, 100, 400, 600})), false);
        }
        const auto movesAt = [&](int ms) { return moves[static_cast<std::size_t>(ms / clockMedia::pictureStepMs)]; };
        // Goes back to the last moment with a picture, then down to its beginning: if something
        // moves at 1234, the result is 1200.
        const auto lastSeen = [&](int ms) {
            while (!movesAt(ms))
                ms -= clockMedia::pictureStepMs;
            return ms / clockMedia::pictureStepMs * clockMedia::pictureStepMs;
        };
        Listener listener;
        const int delayMs = chance.oneOf({0, 0, 100, 400});
        const int lateMs = chance.oneOf({0, 0, 1000, 2500});
        const int pauseMs = chance.oneOf({0, 0, 300});
        // How long a seek may take at most until the film plays: with 400, 2500 and 300 ms these
        // are 2000 + 2000 + 2500 + 4500 = 11'000.
        const int untilThereMs = 2000 + 5 * delayMs + lateMs + 15 * pauseMs;
        FilmServer server(listener, filmMs,
                          {.keyFrameInterval = chance.oneOf({1, 25, 250}),
                           .hasOwnClock = true,
                           .delayMs = delayMs,
                           .lateMs = lateMs,
                           .pauseMs = pauseMs,
                           .moves = movesAt,
                           .sounds = [&, speaks = chance.happens(50)](int ms) { return speaks && movesAt(ms); }});
        PlayStream& stream = *listener.stream;
        QStringList story;
        // FilmServer reports no answered questions, so this does it after each step, for one asked
        // a delay and a step ago.
        const auto attend = [&](int ms) {
            for (int passedMs = 0; passedMs < ms; passedMs += FilmServer::stepMs) {
                server.serve(FilmServer::stepMs);
                stream.questionAnswered(Schedule::instance().now() - delayMs - FilmServer::stepMs, stream.hasBegun());
            }
        };
        // The picture may be up to 60 ms late or 40 early. Where nothing has moved since 12'000,
        // that of 12'000 is the right one even at 20'000.
        const auto expectToSee = [&](int ms) {
            const int seenMs = clockMedia::momentOf(*stream.pictures()->picture());
            ASSERT_GE(seenMs, lastSeen(std::max(0, ms - 60))) << "at " << ms;
            ASSERT_LE(seenMs, lastSeen(ms + 40)) << "at " << ms;
        };
        stream.play(u"film"_s, PlayRange::recorded());
        attend(1000 + 2 * delayMs);
        for (int i = 0; i < 12; ++i) {
            // The last 30 s are left for the round itself, which needs up to 11 s to get there and
            // 15 s to play.
            const bool seeks = chance.happens(70) || stream.time() * 1000 > filmMs - 30'000;
            // Who doesn't seek rests, so there is something to recover from in each round.
            const bool rests = !seeks || chance.happens(50);
            const double place = seeks ? chance.between(0, filmMs - 30'000) : stream.time() * 1000;
            story += (seeks ? u"seeks %1"_s.arg(place) : u"stays"_s) + (rests ? u" and rests"_s : u""_s);
            SCOPED_TRACE(story.join(u", "_s).toStdString());
            if (seeks)
                stream.seek(place / 1000);
            if (rests) {
                stream.pause();
                // After a seek, the picture of the new place has to come during the pause; without
                // one it is there already.
                attend(seeks ? untilThereMs : chance.between(0, 3000));
                ASSERT_NO_FATAL_FAILURE(expectToSee(static_cast<int>(place)));
                stream.resume();
            }
            attend(untilThereMs);
            // While the server looks for the place, the film can't go on, so that time is
            // subtracted. After a rest it isn't, as the search began before the stream was
            // resumed.
            ASSERT_LE(stream.time() * 1000, place + untilThereMs - (rests ? 0 : lateMs) + 1) << "it didn't wait";
            const double beganMs = stream.time() * 1000;
            for (int playedMs = 0, forMs = chance.between(0, 15'000); playedMs < forMs;
                 playedMs += FilmServer::stepMs) {
                const int ms = static_cast<int>(stream.time() * 1000);
                ASSERT_NEAR(ms, beganMs + playedMs, 50) << "it stands still";
                ASSERT_NO_FATAL_FAILURE(expectToSee(ms));
                attend(FilmServer::stepMs);
            }
        }
    }
}

/// Wants one thing after the other, and waits for none.
class RestlessUser {
public:
    RestlessUser(PlayStream& stream, Chance& chance) : _stream(stream), _chance(chance) {}

    void act()
    {
        // Three of seven choices seek, two switch the pause and two the hold.
        const int choice = _chance.between(0, 6);
        if (choice < 3)
            return seek();
        if (choice < 5) {
            isPaused = !isPaused;
            isPaused ? _stream.pause() : _stream.resume();
            story += isPaused ? u"pauses"_s : u"goes on"_s;
        } else {
            isHeld = !isHeld;
            _stream.setHeld(isHeld);
            story += isHeld ? u"is held"_s : u"is let go"_s;
        }
    }

    void seek()
    {
        soughtMs = _chance.between(0, 15'000);
        // The film may have played since, so the test allows for the time from here on.
        soughtAtMs = Schedule::instance().now();
        _stream.seek(soughtMs / 1000);
        story += u"seeks %1"_s.arg(soughtMs);
    }

    // Independent of each other: the film plays only if neither is set.
    bool isPaused = false;
    bool isHeld = false;
    double soughtMs = 0;
    double soughtAtMs = 0;
    QStringList story;

private:
    PlayStream& _stream;
    Chance& _chance;
};

/// Whatever the server still has to answer, and whether or not it obeys.
TEST(AsSent, recordingsAreInTheEndWhereAndHowTheirUserWantsThem)
{
    constexpr int untilSettledMs = 6000;
    for (const int seed : seeds(20)) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        Listener listener;
        const bool takesNextKeyFrame = chance.happens(50);
        // Server and user draw from the same Chance, so their decisions interleave, but a seed
        // still repeats them.
        FilmServer server(listener, 60'000,
                          {.keyFrameInterval = 100, .takesNextKeyFrame = takesNextKeyFrame, .mood = &chance});
        PlayStream& stream = *listener.stream;
        RestlessUser user(stream, chance);
        stream.play(u"film"_s, PlayRange::recorded());
        // The second round begins with whatever pause or hold the first has left.
        for (int round = 0; round < 2; ++round) {
            for (int i = chance.between(0, 5); i > 0; --i) {
                user.act();
                // Half of the time nothing is served, so the next wish comes before the server has
                // seen the last.
                server.serve(chance.happens(50) ? 0 : chance.between(0, 1500));
            }
            // A last seek, so that the place is known whatever came before.
            user.seek();
            server.serve(untilSettledMs);
            const double placeMs = stream.time() * 1000;
            listener.forgive();
            server.serve(1000);
            SCOPED_TRACE((user.story + listener.channel->commands).join(u", "_s).toStdString());
            const bool isPlaying = !user.isPaused && !user.isHeld;
            ASSERT_NEAR(stream.time() * 1000 - placeMs, isPlaying ? 1000 : 0, 1);
            ASSERT_NEAR(listener.silenceMs, isPlaying ? 0 : 1000, FilmServer::stepMs);
            // Holding must stop the film without the server being paused for it.
            ASSERT_EQ(server.isPaused(), user.isPaused);
            // The refusal leaves the film wherever it was, so it can't be measured by what the
            // user sought, only by where the server went last.
            if (server.hasRefused()) {
                ASSERT_GE(placeMs, server.soughtMs() - 1) << "it stays where it was";
                continue;
            }
            ASSERT_GE(placeMs, user.soughtMs - 1);
            ASSERT_LE(placeMs, user.soughtMs + Schedule::instance().now() - user.soughtAtMs);
            // A server that goes on from the next key frame isn't held to the user's exact place
            // here; what counts is where the film is in the end.
            if (!takesNextKeyFrame) {
                ASSERT_NEAR(server.soughtMs(), user.soughtMs, 1);
            }
        }
    }
}

}  // namespace
}  // namespace aulivo
