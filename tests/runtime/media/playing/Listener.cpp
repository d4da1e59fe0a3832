/*
 * Acts a presenter and a listener around one `PlayStream`, in steps of 20 ms. `present()` queues
 * messages by the time at which the line delivers them, and `attend()` hands over those that are
 * due, fetches a block of sound and looks at the current picture. Moments are read from the
 * samples and pictures themselves, so wrong timestamps can't distort what is measured. In each
 * step `listen()` must come before `look()`, which compares the picture with the sound just heard.
 */
#include "Listener.h"

#include <algorithm>
#include <cmath>

#include "runtime/media/ClockMedia.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/sound/SoundTrack.h"
#include "support/waitFor.h"

namespace aulivo::testing {

Listener::Listener(double bufferSeconds, double patienceSeconds)
{
    stream->setBufferTime(bufferSeconds);
    stream->setMaxBufferTime(bufferSeconds + 0.5);
    stream->setPatience(patienceSeconds);
    stream->play(u"talk"_s, PlayRange::live());
    channel->status("NetStream.Play.Start");
}

void Listener::present(int untilMs, const Habits& habits, const Network& arrival)
{
    present(untilMs, habits, arrival, arrival);
}

void Listener::present(int untilMs, const Habits& habits, const Network& arrivalOfSound,
                       const Network& arrivalOfPictures)
{
    const auto send = [&](RtmpMessage message, double atMs) {
        const auto& arrival = message.type == RtmpMessage::Type::Video ? arrivalOfPictures : arrivalOfSound;
        // Messages with equal times keep the order in which they were queued. An infinite time
        // sorts last and never falls due.
        _underway.emplace(arrival(atMs), std::move(message));
    };
    for (auto& picture : clockMedia::pictures(untilMs, habits.keyFrameInterval)) {
        // Read before the message is moved from in the next call.
        const double takenMs = picture.timestamp;
        send(std::move(picture), takenMs + habits.pictureLate);
    }
    for (int ms = 0; ms < untilMs; ms += habits.piece) {
        auto sound = clockMedia::soundFrom(ms, habits.piece);
        // A negative sum wraps around as timestamps do: -7000 makes 0 into 4,294,960,296. The time
        // of sending stays as it is.
        sound.timestamp += static_cast<std::uint32_t>(habits.soundCountsFrom + (ms < 3000 ? 0 : habits.soundJumps));
        const int end = ms + habits.piece;
        // Rounds the end of the piece up to the next burst: with 250, a piece that ends at 260 is
        // sent at 500.
        const int burst = habits.burst > 0 ? (end + habits.burst - 1) / habits.burst * habits.burst : end;
        send(std::move(sound), burst + habits.soundLate);
    }
}

void Listener::attend(int forMs)
{
    std::vector<float> block(static_cast<std::size_t>(SoundTrack::sampleRate) * blockMs / 1000 * SoundTrack::channels);
    for (const int endMs = _nowMs + forMs; _nowMs < endMs; _nowMs += blockMs) {
        for (; !_underway.empty() && _underway.begin()->first <= _nowMs; _underway.erase(_underway.begin()))
            channel->onMedia(_underway.begin()->second);
        letPass(blockMs);
        // Otherwise a block into which nothing is mixed would still hold the last one's samples,
        // and count as heard.
        std::ranges::fill(block, 0.0F);
        stream->sound()->mixInto(block);
        listen(block);
        if (const auto picture = stream->pictures()->picture())
            look(clockMedia::momentOf(*picture));
    }
}

double Listener::heardShare(int fromMs, int toMs) const
{
    // Half of a step's samples, so that a moment merely touched in passing doesn't count.
    constexpr int enough = SoundTrack::sampleRate * clockMedia::soundStepMs / 1000 / 2;
    int heard = 0;
    for (int ms = fromMs; ms < toMs; ms += clockMedia::soundStepMs)
        heard += _heard.contains(ms) && _heard.at(ms) >= enough;
    return heard / (static_cast<double>(toMs - fromMs) / clockMedia::soundStepMs);
}

int Listener::longestLossMs(int toMs) const
{
    int longest = 0;
    for (int ms = 0, lost = 0; ms < toMs; ms += clockMedia::soundStepMs) {
        // A single sample is enough here, unlike in `heardShare()`.
        lost = _heard.contains(ms) ? 0 : lost + clockMedia::soundStepMs;
        longest = std::max(longest, lost);
    }
    return longest;
}

double Listener::seenShare(int fromMs, int toMs) const
{
    // A picture that stays for several blocks is in the set once. `fromMs` is included and `toMs`
    // isn't.
    const auto seen = std::distance(_seen.lower_bound(fromMs), _seen.lower_bound(toMs));
    return static_cast<double>(seen) / (static_cast<double>(toMs - fromMs) / clockMedia::pictureStepMs);
}

void Listener::listen(const std::vector<float>& block)
{
    std::optional<int> last;
    std::optional<int> before;
    for (std::size_t i = 0; i < block.size(); i += SoundTrack::channels) {
        const auto moment = clockMedia::momentOf(block[i]);
        // Counts a sample only if the one before it told the same moment, so the first of each run
        // is left out.
        if (!moment || std::exchange(before, moment) != moment)  // a seam passes all levels in between
            continue;
        ++_heard[*moment];
        if (_inOrder.empty() || _inOrder.back().momentMs != *moment)
            _inOrder.push_back({_nowMs, *moment, 0});
        ++_inOrder.back().samples;
        last = moment;
    }
    if (!last)
        silenceMs += blockMs;
    else
        delayMs = _nowMs - *last;
    // Empty after a silent block, which keeps `look()` from comparing pictures with older sound.
    // `delayMs` stays as it was.
    _lastHeardMs = last;
}

void Listener::look(int momentMs)
{
    _seen.insert(momentMs);
    if (!_lastHeardMs)
        return;
    // Positive when the picture shows a later moment than the sound.
    lipsOffMs = momentMs - *_lastHeardMs;
    mostOffMs = std::max(mostOffMs, std::abs(lipsOffMs));
}

}  // namespace aulivo::testing
