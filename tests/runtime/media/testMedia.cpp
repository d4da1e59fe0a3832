/*
 * Supplies encoded test messages, made once for each set of parameters, and tells through ffprobe
 * what a list of messages contains.
 */
#include "testMedia.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>
#include <map>

#include "FlvWriter.h"
#include "service/rtmp/Recording.h"
#include "support/Program.h"

namespace aulivo::testing {

const std::vector<RtmpMessage>& testMedia(const QString& videoCodec, const QString& audioCodec, int sampleRate,
                                          const QStringList& options)
{
    // A map keeps its entries in place when others are added, so a reference handed out earlier
    // stays valid.
    static std::map<QString, service::Recording> made;
    const QString key = (QStringList{videoCodec, audioCodec, QString::number(sampleRate)} + options).join(u' ');
    auto found = made.find(key);
    if (found == made.end()) {
        const QTemporaryDir folder;
        const QString file = folder.filePath(u"test.flv"_s);
        service::TestMovie{160, 120, 25, 2, videoCodec, audioCodec, sampleRate, options}.save(file);
        found = made.emplace(key, service::Recording(file)).first;
    }
    return found->second.messages();
}

std::string probe(const std::vector<RtmpMessage>& messages, const QString& entries)
{
    const QTemporaryDir folder;
    QFile file(folder.filePath(u"test.flv"_s));
    EXPECT_TRUE(file.open(QFile::WriteOnly));
    FlvWriter writer(file);
    for (const RtmpMessage& message : messages)
        writer.write(message);
    // Must come before ffprobe starts, or bytes still in the buffer would be missing from the
    // file.
    file.close();
    // Counting frames makes ffprobe decode the streams, which nb_read_frames needs. With p=0 the
    // rows carry no section names, so they start with the first entry.
    Program ffprobe(u"ffprobe"_s, {u"-v"_s, u"error"_s, u"-count_frames"_s, u"-show_entries"_s, entries, u"-of"_s,
                                   u"csv=p=0"_s, file.fileName()});
    EXPECT_TRUE(ffprobe.succeeds()) << ffprobe.output().toStdString();
    return ffprobe.output().toStdString();
}

}  // namespace aulivo::testing
