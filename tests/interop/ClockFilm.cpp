/*
 * Builds the films from generated pictures and sound. The constructor writes a complete film and a
 * second one of sound alone, then has ffmpeg copy the complete one twice, with and without an
 * index of key frames. The same function that tells tests where the spoken film is silent decides
 * which sound is left out of it, so the two can't disagree.
 */
#include "interop/ClockFilm.h"

#include <gtest/gtest.h>

#include <QFile>
#include <cmath>

#include "runtime/media/ClockMedia.h"
#include "runtime/media/FlvWriter.h"
#include "runtime/media/codecs/MediaTag.h"
#include "support/Program.h"

namespace aulivo::testing {

namespace {

/// Half as much for the line.
RtmpMessage soundFrom(int ms, int lengthMs)
{
    auto message = clockMedia::soundFrom(ms, lengthMs);
    const auto stereo = AudioTag::parse(message.body);
    const auto samples = stereo->data.toByteArray();
    AudioTag mono{.codec = stereo->codec, .sampleRate = stereo->sampleRate};
    QByteArray left;
    // A stereo frame has 4 bytes, two for each side. Bytes 0 and 1 are kept, 2 and 3 dropped, 4
    // and 5 kept, and so on.
    for (qsizetype i = 0; i < samples.size(); i += 4)
        left += samples.mid(i, 2);
    mono.data = left;
    message.body = mono.toBody();
    return message;
}

}  // namespace

ClockFilm::ClockFilm()
{
    constexpr int lengthMs = static_cast<int>(SECONDS * 1000);
    constexpr int soundMs = 20;
    QFile file(_folder.filePath(u"made.flv"_s));
    EXPECT_TRUE(file.open(QFile::WriteOnly));
    FlvWriter writer(file);
    int heardMs = 0;
    for (const auto& picture : clockMedia::pictures(lengthMs, KEY_FRAME_SECONDS * 1000 / clockMedia::pictureStepMs)) {
        writer.write(picture);
        // Sound follows up to the end of each picture, so that both lie interleaved in the file.
        // What reaches beyond that end counts for the next picture, because heardMs outlives the
        // round.
        for (const int untilMs = picture.timestamp + clockMedia::pictureStepMs; heardMs < untilMs; heardMs += soundMs)
            writer.write(soundFrom(heardMs, soundMs));
    }
    // Closing flushes what is buffered; ffmpeg reads this file below.
    file.close();
    QFile spoken(_folder.filePath(SPOKEN));
    EXPECT_TRUE(spoken.open(QFile::WriteOnly));
    FlvWriter speaker(spoken);
    for (int ms = 0; ms < lengthMs; ms += soundMs) {
        if (silenceAt(SPOKEN, ms) == 0)
            speaker.write(soundFrom(ms, soundMs));
    }
    spoken.close();
    // The streams are copied, not encoded anew: the two results differ in what the container
    // tells, not in pictures or sound.
    for (const auto& [name, flag] : {std::pair(INDEXED, u"add_keyframe_index"_s), {PLAIN, u"no_duration_filesize"_s}}) {
        Program ffmpeg(u"ffmpeg"_s, {u"-v"_s, u"error"_s, u"-nostdin"_s, u"-i"_s, file.fileName(), u"-c"_s, u"copy"_s,
                                     u"-flvflags"_s, flag, _folder.filePath(name)});
        EXPECT_TRUE(ffmpeg.succeeds()) << ffmpeg.output().toStdString();
    }
}

double ClockFilm::silenceAt(const QString& film, double ms)
{
    constexpr double silentFromMs = 20'000;
    // The pattern repeats after longestMs. Up to 20,000 ms into a round the answer is 0, from
    // there on the time left in that round.
    const double momentMs = std::fmod(ms, clockMedia::longestMs);
    return film == SPOKEN && momentMs >= silentFromMs ? clockMedia::longestMs - momentMs : 0;
}

}  // namespace aulivo::testing
