#include "data/recording/OndemandStreamData.h"

#include "data/settings/Setting.h"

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
    return entry["codec"].toText() == u"h264" ? file + QString::fromLatin1(h264Ending) : file;
}

std::vector<double> OndemandStreamData::resolutionArray() const
{
    std::vector<double> resolutions;
    for (const auto& variant : adaptiveBitrateOndemandStreamDatas)
        resolutions.push_back(variant.resolution);
    return resolutions;
}

}  // namespace aulivo
