/*
 * Tests sound output and microphones against a real PulseAudio server with virtual devices, which
 * is started, frozen, ended and rearranged while they are in use. Microphones carry tones of known
 * pitch, so the fixture can tell from the samples which device is heard: an open microphone
 * appends to `heard`, and the helpers count the waves in it. Most expectations go through
 * `waitFor`, since changes reach the program with a delay.
 */
#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QThread>

#include "SoundCards.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/media/sound/SoundOutput.h"
#include "runtime/media/sound/SoundServer.h"
#include "runtime/object/Singletons.h"
#include "speech.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// From each rise to the next.
std::vector<std::size_t> waveLengths(std::span<const float> sound)
{
    // The first length runs from the start of the sound, so it is seldom a whole wave. Silence has
    // no rises and gives an empty list.
    std::vector<std::size_t> lengths;
    std::size_t last = 0;
    for (std::size_t i = 1; i < sound.size(); ++i)
        if (sound[i - 1] < 0 && sound[i] >= 0)
            lengths.push_back(i - std::exchange(last, i));
    return lengths;
}

class SoundServerTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        if (!testing::SoundCards::canBeHad())
            GTEST_SKIP() << "there is no PulseAudio here; `scripts/setup sound` installs it";
        // Starts no server yet, so that a test can open its devices before there is one.
        cards.emplace();
    }

    void startServer()
    {
        cards->startServer();
        cards->plugSpeaker("speaker");
        cards->plugMicrophone("mic", 400);
        cards->chooseSpeaker("speaker");
        cards->chooseMicrophone("mic");
    }

    /// Its only microphone hears the loudspeaker.
    void startServerInRoom()
    {
        cards->startServer();
        cards->plugSpeaker("speaker");
        cards->plugMicrophoneBefore("speaker");
        devices = makeSystemCaptureDevices();
    }
    static std::shared_ptr<SoundTrack> play(SoundOutput& output)
    {
        const auto track = std::make_shared<SoundTrack>();
        output.add(track);
        return track;
    }

    std::unique_ptr<CaptureDevices::Capture> openMicrophone()
    {
        // Sound arrives only as long as the caller keeps the returned capture.
        return devices->openMicrophone(0, false, [this](std::span<const float> samples) {
            heard.insert(heard.end(), samples.begin(), samples.end());
            everHeard.insert(everHeard.end(), samples.begin(), samples.end());
        });
    }

    void listen()
    {
        constexpr int parts = 10;
        // Old samples go first, so that the answer concerns the sound of now and not that before a
        // change.
        heard.clear();
        EXPECT_TRUE(waitFor([this] { return heard.size() >= CaptureDevices::sampleRate / parts; }));
    }
    /// How many milliseconds so much sound takes to come.
    qint64 takeSeconds(std::size_t seconds)
    {
        // Sound in real time takes about 1000 ms for each second; much less means that a backlog
        // was delivered at once.
        QElapsedTimer timer;
        timer.start();
        heard.clear();
        EXPECT_TRUE(waitFor([&] { return heard.size() >= seconds * CaptureDevices::sampleRate; }));
        return timer.elapsed();
    }
    bool hears(int hertz)
    {
        return waitFor([&] {
            listen();
            const double seconds = static_cast<double>(heard.size()) / CaptureDevices::sampleRate;
            // A tenth of a second of 400 Hz has 40 rises, and 36 to 44 are accepted. The tones in
            // these tests lie 200 Hz or more apart, so none passes for another.
            return std::abs(static_cast<double>(waveLengths(heard).size()) / seconds - hertz) < 50;
        });
    }
    bool hearsNothing()
    {
        return waitFor([this] {
            listen();
            // Silence has to arrive as samples that are exactly zero; if none come at all,
            // `listen` fails.
            return std::ranges::count(heard, 0.0F) == std::ssize(heard);
        });
    }
    /// However shortly.
    [[nodiscard]] bool hasEverHeard(int hertz) const
    {
        constexpr int successive = 5;  // torn sound may have one or two that look like it
        const auto isOfIt = [&](std::size_t length) {
            return std::abs(static_cast<double>(length) * hertz / CaptureDevices::sampleRate - 1) < 0.1;
        };
        const auto lengths = waveLengths(everHeard);
        // `isOfIt` is the projection here: each length becomes true or false, and five times true
        // in a row is looked for. At 800 Hz, a wave of 400 Hz is twice too long and does not
        // count.
        return std::ranges::search_n(lengths, successive, true, {}, isOfIt).size() > 0;
    }
    bool isPlayedOn(const QStringList& speakers)
    {
        // Compares the whole list, so a second sound on the same speaker fails too, and an empty
        // list means that nothing plays.
        return waitFor([&] { return cards->speakersInUse() == speakers; });
    }

    std::optional<testing::SoundCards> cards;
    // Declared after `cards`, and so destroyed before the server ends.
    std::shared_ptr<CaptureDevices> devices;
    std::vector<float> heard;
    // Unlike `heard` never cleared, so that `hasEverHeard` also finds what sounded between two
    // checks.
    std::vector<float> everHeard;
};

TEST_F(SoundServerTest, followsTheDesktopsChoice)
{
    startServer();
    cards->plugSpeaker("headphones");
    cards->plugMicrophone("headset", 600);
    cards->chooseSpeaker("headphones");
    cards->chooseMicrophone("headset");
    devices = makeSystemCaptureDevices();
    SoundOutput output;
    const auto track = std::make_shared<SoundTrack>();
    output.add(track);
    const auto microphone = openMicrophone();
    EXPECT_TRUE(isPlayedOn({"headphones"}));
    EXPECT_TRUE(hears(600));
    EXPECT_EQ(devices->microphones(), QStringList({"headset", "mic"}))
        << "what loudspeakers play comes from no microphone";

    // The output and the microphone stay open, so they have to move to the other devices by
    // themselves.
    cards->chooseSpeaker("speaker");
    cards->chooseMicrophone("mic");
    EXPECT_TRUE(isPlayedOn({"speaker"}));
    EXPECT_TRUE(hears(400));
}

TEST_F(SoundServerTest, isFoundWhenItComesLateOrBeginsAnew)
{
    devices = makeSystemCaptureDevices();
    SoundOutput output;
    const auto track = std::make_shared<SoundTrack>();
    output.add(track);
    const auto microphone = openMicrophone();
    EXPECT_TRUE(hearsNothing()) << "listeners wait for sound, also when there is none";
    EXPECT_FALSE(devices->microphones().isEmpty()) << "users are asked for it before the server comes";
    // The first round is the server that comes late, the second the one that begins anew. The same
    // output and microphone serve for both.
    for (int i = 0; i < 2; ++i) {
        startServer();
        EXPECT_TRUE(isPlayedOn({"speaker"}));
        EXPECT_TRUE(hears(400));
        cards->endServer();
        EXPECT_TRUE(hearsNothing());
    }
}

TEST_F(SoundServerTest, sendsSilenceWhileTheOnlyMicrophoneIsAway)
{
    startServer();
    cards->playTone("speaker", 800);
    devices = makeSystemCaptureDevices();
    const auto microphone = openMicrophone();
    EXPECT_TRUE(hears(400));
    // This leaves the monitor of the loudspeaker as the only source, and the tone of 800 Hz would
    // be heard from it.
    cards->unplug("mic");
    EXPECT_TRUE(hearsNothing());
    cards->plugMicrophone("mic", 400);
    EXPECT_TRUE(hears(400));
    EXPECT_FALSE(hasEverHeard(800)) << "the computer's own sound is nobody's business";
}

TEST_F(SoundServerTest, keepsNobodyWaitingWhenItHangs)
{
    const auto useAll = [this] {
        QElapsedTimer timer;
        timer.start();
        SoundOutput output;
        const auto track = std::make_shared<SoundTrack>();
        output.add(track);
        const auto microphone = openMicrophone();
        EXPECT_FALSE(devices->microphones().isEmpty()) << "there may be one";
        // Returns the timer and not the time, because the output and the microphone are closed
        // only after this line. The caller reads it afterwards, so a hanging close counts as well.
        return timer;
    };
    startServer();
    cards->freezeServer();
    // Made while the server is frozen already, so the very first connection has to cope with it.
    // The block below freezes it in the middle of a recording instead.
    devices = makeSystemCaptureDevices();
    constexpr int patienceMs = 5000;  // libpulse has far more
    EXPECT_LT(useAll().elapsed(), patienceMs);
    cards->thawServer();
    {
        const auto microphone = openMicrophone();
        EXPECT_TRUE(hears(400));
        cards->freezeServer();
        EXPECT_TRUE(hearsNothing());
        EXPECT_LT(useAll().elapsed(), patienceMs);
        // Two seconds of silence pass while the server stands still. If they were made up for
        // after the thaw, the next second would be there almost at once, and not after more than
        // 500 ms.
        takeSeconds(2);
        cards->thawServer();
        EXPECT_GT(takeSeconds(1), 500) << "what is late now would keep all that follows late";
        EXPECT_TRUE(hears(400));
        // Frozen once more, so that the microphone, the devices and the singletons all have to
        // close without an answer.
        cards->freezeServer();
    }
    QElapsedTimer end;
    end.start();
    devices.reset();
    Singletons::clear();
    EXPECT_LT(end.elapsed(), patienceMs);
    cards->thawServer();
}

TEST_F(SoundServerTest, playsWithoutGapsAlsoWhereTheMachineIsBusy)
{
    startServerInRoom();
    SoundOutput output;
    const auto track = play(output);
    std::size_t written = 0;
    std::size_t undisturbed = 0;
    // Each block heard is answered with a tone of the same length, so the microphone sets the pace
    // of the playing. The variables captured by reference are declared earlier and therefore
    // outlive the capture.
    const auto microphone = devices->openMicrophone(0, false, [&](std::span<const float> samples) {
        std::vector<float> tone;
        // A square wave of 50 samples down and 50 up, which is never zero: a run of zeros in what
        // is heard can only be a gap.
        for (std::size_t i = 0; i < samples.size(); ++i, ++written)
            tone.insert(tone.end(), SoundTrack::channels, written / 50 % 2 ? 0.5F : -0.5F);
        track->write(tone);
        heard.insert(heard.end(), samples.begin(), samples.end());
        undisturbed += samples.size();
        if (undisturbed > CaptureDevices::sampleRate / 5) {
            // Holds up the server's own thread for 60 ms after each fifth of a second or so, as a
            // busy machine might.
            SoundServer::instance()->thread().run([] { QThread::msleep(60); });
            undisturbed = 0;
        }
    });
    // Five milliseconds. A single stretch of two seconds without such a run is enough, so the
    // silence at the beginning does no harm.
    constexpr int gap = CaptureDevices::sampleRate / 200;
    EXPECT_TRUE(waitFor([&] {
        takeSeconds(2);
        return std::ranges::search_n(heard, gap, 0.0F).empty();
    }));
}

TEST_F(SoundServerTest, takesOutOfWhatIsHeardWhatIsPlayedIfItIsToldTo)
{
    startServerInRoom();
    SoundOutput output;
    const auto track = play(output);
    const testing::Sound speech = testing::present();
    std::size_t written = 0;
    testing::Sound cleaned;
    // Two captures of the same microphone run side by side, one plain and one cleaned, so both
    // hear the same moment and can be compared.
    const auto plain = openMicrophone();
    const auto cleaning = devices->openMicrophone(0, true, [&](std::span<const float> samples) {
        testing::Sound both;
        for (std::size_t i = 0; i < samples.size(); ++i, ++written)
            both.insert(both.end(), SoundTrack::channels, speech[written % speech.size()]);
        track->write(both);
        cleaned.insert(cleaned.end(), samples.begin(), samples.end());
    });
    // A busy machine tears the sound of any program: only a quiet moment tells
    EXPECT_TRUE(waitFor([&] {
        cleaned.clear();
        takeSeconds(2);
        const double usual = testing::decibels(heard);
        // The speech must really be audible, above -30 dB; else a pause or a silent loudspeaker
        // would prove nothing.
        return usual > -30 && testing::decibels(cleaned) < usual - 25;
    }));
}

/// As a recording does it at each change of its speed.
TEST_F(SoundServerTest, outlivesSoundsThatBeginWhileItsDeviceCloses)
{
    startServer();
    SoundOutput output;
    for (int i = 0; i < 1000; ++i) {
        // The test keeps no pointer to the track, unlike in the other tests, so it can be gone
        // again at once. The short pause varies the moment at which the next one meets the closing
        // device.
        output.add(std::make_shared<SoundTrack>());
        QThread::usleep(500);
    }
    EXPECT_TRUE(isPlayedOn({})) << "the device stays closed while nothing plays";
    // Held until the end of the test, to show that the device still opens after all this.
    const auto track = std::make_shared<SoundTrack>();
    output.add(track);
    EXPECT_TRUE(isPlayedOn({"speaker"}));
}

}  // namespace
}  // namespace aulivo
