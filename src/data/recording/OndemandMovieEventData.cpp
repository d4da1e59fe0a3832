#include "data/recording/OndemandMovieEventData.h"

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/wire.h"

namespace aulivo {
namespace {

/// The recording's movie of that name, with or without its ending; else the first that has it in its name.
QString fileOf(const QString& file)
{
    QString similar;
    for (const OndemandStreamData& movie : OndemandRecDataConfiguration::movieStreamDatas()) {
        const QString& name = movie.streamName;
        if (name.isEmpty())
            continue;
        if (name == file || name.section(u'.', 0, -2) == file)
            return name;
        if (similar.isEmpty() && name.contains(file))
            similar = name;
    }
    return similar;
}

bool isWhole(const Value& value)
{
    return value.isNumber() && value.toNumber() == value.toInt32();
}

}  // namespace

OndemandMovieEventData::OndemandMovieEventData(const Value& args) : OndemandStreamEventData(args)
{
    if (!args[2].isNothing())
        fileName = fileOf(args[2].toText());
    if (isWhole(args[3]) && args[3].toInt32() >= 0)
        status = args[3].toInt32();
    if (isWhole(args[4]))
        offset = args[4].toNumber();
    withPresenterVideo = args[5] == Value(true) || args[5] == Value(1);
}

}  // namespace aulivo
