/*
 * Picks the protocol and port pairs to try from a server's list, and falls back on built-in ones
 * when nothing usable is left. parse() keeps the server's order, and getProtocolTypeList() returns
 * that unfiltered or strikes out what the short list lacks. getOvpProtocolTypeList() takes the
 * filtered result and turns it into endpoints.
 */
#include "net/ProtocolListParser.h"

#include <algorithm>

#include "core/OSTypeUtils.h"

namespace aulivo::ProtocolListParser {
namespace {

const std::vector<ProtocolData> defaultList = {{"rtmp", "1935"}, {"rtmp", "80"},    {"rtmp", "8080"},
                                               {"rtmpt", "80"},  {"rtmpt", "8080"}, {"rtmps", "443"}};
// The 443 entry must stay last, because getProtocolTypeList() drops it with pop_back().
const std::vector<ProtocolData> miniumList = {{"rtmp", "1935"}, {"rtmp", "80"}, {"rtmpt", "80"}, {"rtmpe", "443"}};
const ProtocolData secure = {"rtmps", "443"};

std::vector<ProtocolData> parse(const Value& serverList)
{
    std::vector<ProtocolData> candidates;
    for (const Value& entry : serverList.items())
        candidates.push_back({entry["protocol"].toText(), entry["port"].toText()});
    return candidates;
}

}  // namespace

std::vector<ProtocolData> getProtocolTypeList(const Value& serverList, bool isMinium, bool isMiniumUse443)
{
    auto candidates = parse(serverList);
    if (!isMinium)
        return candidates.empty() ? defaultList : candidates;

    auto allowed = miniumList;
    if (!isMiniumUse443 || OSTypeUtils::isiOS())
        allowed.pop_back();
    const bool allowsSecure = allowed.size() == miniumList.size();
    // While the 443 entry is kept, rtmps on 443 passes too: {rtmp 8080, rtmps 443} leaves rtmps
    // 443. Without that entry nothing is left, and the three remaining pairs are returned.
    std::erase_if(candidates, [&](const ProtocolData& candidate) {
        return std::ranges::find(allowed, candidate) == allowed.end() && !(allowsSecure && candidate == secure);
    });
    return candidates.empty() ? allowed : candidates;
}

std::vector<CdnConnection::Endpoint> getOvpProtocolTypeList(const Value& serverList)
{
    std::vector<CdnConnection::Endpoint> endpoints;
    for (const ProtocolData& candidate : getProtocolTypeList(serverList, true))
        endpoints.push_back({candidate.protocol, candidate.port});
    return endpoints;
}

}  // namespace aulivo::ProtocolListParser
