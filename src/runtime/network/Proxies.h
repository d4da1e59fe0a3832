#pragma once

#include <QNetworkProxy>

#include "runtime/network/Hosts.h"

/// The proxies that the user's settings ask for, or of the type "NoProxy". They look up the servers' names themselves.
namespace aulivo::proxies {

/// All that the settings name. They may lead to a script on a server: while that is silent, what they named last
/// counts, and after 15 s there are no proxies.
[[nodiscard]] QList<QNetworkProxy> askSettings(const QNetworkProxyQuery& query);
/// Asks them, if nobody has. Where only a proxy leads out, whoever can wait should do so as long as this is true. That
/// is 8 s at most, and never again once they have told anything.
[[nodiscard]] bool awaitFirstAnswer(const QNetworkProxyQuery& query);
/// Ends the process at once if the settings are still silent. Where it ends as usual, Qt waits for them, or crashes.
void endWithoutAnswer(int exitCode);

[[nodiscard]] QNetworkProxy forConnection(const hosts::Address& server);  ///< takes whatever is sent to the server
/// Takes requests to a web server in the clear; their first line names the whole address. Proxies that let any
/// connection through aren't meant.
[[nodiscard]] QNetworkProxy forRequests(const hosts::Address& server);

}  // namespace aulivo::proxies
