#pragma once

#include "net/ProtocolData.h"
#include "runtime/rtmp/CdnConnection.h"

/// The protocols and ports to try, made from a server's "protocolList" ({protocol, port} records) and the usual ones.
namespace aulivo::ProtocolListParser {

/// All that the server names, in its order; with `isMinium` only those that any relay offers. The usual ones when
/// nothing is left. The 443 of that short list is for relays that let it through.
[[nodiscard]] std::vector<ProtocolData> getProtocolTypeList(const Value& serverList = {}, bool isMinium = false,
                                                            bool isMiniumUse443 = true);
[[nodiscard]] std::vector<CdnConnection::Endpoint> getOvpProtocolTypeList(const Value& serverList = {});

}  // namespace aulivo::ProtocolListParser
