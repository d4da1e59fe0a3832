#pragma once

#include <QStringList>
#include <functional>

/// Other programs that show what we do not: the browser, the mail program, a store.
namespace aulivo::browser {

/// On some host, by http or https.
[[nodiscard]] bool isWebAddress(const QString& address);

/// The address as the browser gets it: encoded throughout, so that it reads as nothing else. Empty when it is none.
[[nodiscard]] QString webAddress(const QString& address);

/// Hands an address on, as it is and never through a shell. Only web addresses, unless the caller names other schemes.
/// False when the address is none of these or nobody takes it.
bool open(const QString& address, const QStringList& otherSchemes = {});

/// Tests look at what would have been opened; none: the real thing again.
void setOpener(std::function<bool(const QString& address)> opener);

}  // namespace aulivo::browser
