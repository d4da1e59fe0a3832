/*
 * Turns the description of a movie into ffmpeg arguments. Publishing reads the inputs at playing
 * speed and shows the time of day; saving runs freely and shows the movie's own time. Only save
 * starts ffmpeg itself, and it blocks until that is done or 60 s have passed.
 */
#include "service/media/TestMovie.h"

#include <QProcess>
#include <QRegularExpression>

#include "runtime/object/Error.h"

namespace aulivo::service {

QStringList TestMovie::publishTo(const QString& uri) const
{
    return arguments(true, uri);
}

QStringList TestMovie::saveTo(const QString& flvFile) const
{
    return arguments(false, flvFile);
}

void TestMovie::save(const QString& flvFile) const
{
    QProcess ffmpeg;
    ffmpeg.setStandardInputFile(QProcess::nullDevice());
    ffmpeg.start("ffmpeg", saveTo(flvFile));
    if (!ffmpeg.waitForFinished(60'000) || ffmpeg.exitCode() != 0)
        throw Error(u"No test movie: "_s + QString::fromUtf8(ffmpeg.readAllStandardError()));
}

QStringList TestMovie::arguments(bool atRealTime, const QString& target) const
{
    // Quotes, colons and the like have a meaning in filter texts: "It's 5:1" becomes "Its 51",
    // while letters of other alphabets stay.
    static const QRegularExpression special(uR"([^\w ])"_s, QRegularExpression::UseUnicodePropertiesOption);
    const auto time = atRealTime ? uR"(%{localtime\:%T})"_s : uR"(%{pts\:hms})"_s;
    const auto shownTitle = QString(title).remove(special);
    const auto letters = QString::number(shownTitle.size() + 13);  // with the clock
    // The smaller size wins: at 640x480 without a title, h/8 gives 60 and the width about 74, so
    // it is 60; with a title of 7 letters the width gives 48.
    const auto clock =
        u"drawtext=text='%1 %2':fontsize=min(h/8\\,w*3/2/%3):x=(w-tw)/2:y=h*3/4:box=1:boxborderw=8"_s.arg(
            shownTitle, time, letters);
    const auto picture = u"testsrc2=size=%1x%2:rate=%3,%4"_s.arg(width).arg(height).arg(framesPerSecond).arg(clock);
    const auto tone = u"sine=frequency=440:beep_factor=2:sample_rate=%1,volume=0.2"_s.arg(sampleRate);
    const auto keyFrameEachSecond = QString::number(framesPerSecond);

    QStringList arguments = {"-hide_banner", "-loglevel", "error", "-nostdin", "-y"};
    // Ffmpeg applies such options to the input that follows, so each one gets its own -re.
    for (const auto& input : {videoCodec.isEmpty() ? QString() : picture, audioCodec.isEmpty() ? QString() : tone}) {
        if (!input.isEmpty())
            arguments += (atRealTime ? QStringList{"-re"} : QStringList()) + QStringList{"-f", "lavfi", "-i", input};
    }
    if (!videoCodec.isEmpty()) {
        arguments += {"-c:v", videoCodec, "-g", keyFrameEachSecond, "-b:v", "800k", "-pix_fmt", "yuv420p"};
        arguments += {"-threads", "1"};  // with more it is another movie each time
    }
    if (videoCodec == u"libx264"_s)
        arguments += {"-preset", "veryfast", "-tune", "zerolatency"};
    // Overrides the 800k above, as ffmpeg takes the last of repeated options; cbr pads a picture
    // that needs less.
    if (kbitPerSecond > 0) {
        const auto rate = QString::number(kbitPerSecond) + u'k';
        arguments +=
            {"-b:v", rate, "-minrate", rate, "-maxrate", rate, "-bufsize", rate, "-x264-params", "nal-hrd=cbr"};
    }
    if (!audioCodec.isEmpty())
        arguments += {"-c:a", audioCodec, "-b:a", "64k"};
    if (seconds > 0)
        arguments += {"-t", QString::number(seconds)};
    // The movie's own options come late enough to override those above, and before the target they
    // belong to.
    return arguments + options + QStringList{"-f", "flv", target};
}

}  // namespace aulivo::service
