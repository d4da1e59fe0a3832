/*
 * Describes recorded stream files and translates between the names in use: the server's entry, the
 * file name with its ending, the name for playing, and the id in recorded events.
 */
#include "data/recording/OndemandStreamData.h"

#include "data/settings/OndemandDefine.h"

namespace aulivo {

OndemandStreamData::OndemandStreamData(const Value& entry)
    : id(entry["id"].toInt32()), streamName(fileName(entry, ".f4v")), durationSec(settings::toNumber(entry["duration"]))
{
    for (const Value& variant : entry["files"].items())
        adaptiveBitrateOndemandStreamDatas.emplace_back(variant);
}

std::vector<OndemandStreamData> OndemandStreamData::listOf(const Value& entries)
{
    std::vector<OndemandStreamData> streams;
    for (const Value& entry : entries.items())
        streams.emplace_back(entry);
    return streams;
}

QString OndemandStreamData::fileName(const Value& entry, const char* h264Ending)
{
    const QString file = settings::toText(entry["file"]);
    // For H.264, "a" becomes "a.f4v"; other codecs keep the bare name.
    return entry["codec"].toText() == u"h264" ? file + QString::fromLatin1(h264Ending) : file;
}

QString OndemandStreamData::getStreamName(const QString& fileName)
{
    const QString name = OndemandDefine::QBOX_DIR + fileName;
    // The container prefix goes before the directory, and only for these two endings.
    return name.endsWith(u".f4v") || name.endsWith(u".mp4") ? u"mp4:"_s + name : name;
}

bool OndemandStreamData::isPlayedAs(const QString& name) const
{
    // Comparing the end accepts names with and without "mp4:". An empty stream name is ruled out
    // first, as it would match the bare directory.
    return !streamName.isEmpty() && name.endsWith(OndemandDefine::QBOX_DIR + streamName);
}

QString OndemandStreamData::fileOf(const QString& id, const std::vector<OndemandStreamData>& files)
{
    // "presenter_2" gives place 2, the third file. The word before the underscore is not checked;
    // the caller picks the list.
    const auto place = Value(id.section(u'_', 1, 1)).toUInt32();  // a negative one is beyond every list
    return place < files.size() ? files[place].streamName : QString();
}

std::vector<double> OndemandStreamData::resolutionArray() const
{
    std::vector<double> resolutions;
    for (const auto& variant : adaptiveBitrateOndemandStreamDatas)
        resolutions.push_back(variant.resolution);
    return resolutions;
}

}  // namespace aulivo
