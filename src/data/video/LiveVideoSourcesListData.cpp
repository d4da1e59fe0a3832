/*
 * Keeps the video sources a presenter can choose from. Adding removes the former entry first and
 * appends the new one, so a renewed source moves to the end, and the removal's result tells
 * whether it was new.
 */
#include "data/video/LiveVideoSourcesListData.h"

#include "data/users/RemoteUserStatusData.h"
#include "data/video/FMLESetScreenNameResult.h"
#include "data/wire.h"

namespace aulivo {

std::shared_ptr<LiveVideoSourcesListData> LiveVideoSourcesListData::create(const Value& list)
{
    auto sources = make<LiveVideoSourcesListData>();
    for (const Value& item : list.items()) {
        // A length that was not sent stays unset, which differs from a sent 0.
        const Value length = item["fmleLength"];
        sources->append(
            {wire::text(item["uid"]), wire::text(item["pid"]), wire::text(item["sid"]), item["isFmle"].truth(),
             length.isMissing() ? std::nullopt : std::optional(wire::count(length, limits::encoderStreams))});
    }
    return sources;
}

void LiveVideoSourcesListData::append(const Source& source)
{
    // Equality covers all five fields, so entries with one pid but different names both stay here;
    // add() removes by pid beforehand.
    std::erase(data, source);
    data.push_back(source);
}

bool LiveVideoSourcesListData::add(const RemoteUserStatusData& user)
{
    const bool isKnown = remove(user.pid);
    append({user.uid, user.pid, user.sid, user.isFMLE});
    return !isKnown;
}

bool LiveVideoSourcesListData::remove(const QString& pid)
{
    return std::erase_if(data, [&](const Source& source) { return source.pid == pid; }) > 0;
}

bool LiveVideoSourcesListData::addFmleSource(const QString& fmleOriginKey)
{
    // Any encoder gives way, whatever its key: adding "b" after "a" leaves only "b" and returns
    // false.
    const bool isKnown = removeFmleSource();
    // The name stays empty until setFmleScreenName() finds this key as the pid.
    append({{}, fmleOriginKey, fmleOriginKey, true});
    return !isKnown;
}

bool LiveVideoSourcesListData::removeFmleSource()
{
    return std::erase_if(data, [](const Source& source) { return source.isFmle; }) > 0;
}

void LiveVideoSourcesListData::setFmleScreenName(const FMLESetScreenNameResult& result)
{
    if (!result.success)
        return;
    for (Source& source : data) {
        if (source.isFmle && source.pid == result.fmleId)
            source.uid = result.screenName;
    }
}

}  // namespace aulivo
