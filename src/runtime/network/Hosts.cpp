/*
 * Redirects connections and name lookups through two process-wide tables, a mapping of addresses
 * and a table of names. Whatever they don't cover goes its usual way: the address leads to itself,
 * the name to the system's resolver.
 */
#include "runtime/network/Hosts.h"

#include <QCoreApplication>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo::hosts {

namespace {

Mapping& currentMapping()
{
    static Mapping mapping;
    return mapping;
}

Names& currentNames()
{
    static Names names;
    return names;
}

}  // namespace

Address reach(const Address& asked)
{
    return currentMapping() ? currentMapping()(asked) : asked;
}

void setMapping(Mapping mapping)
{
    currentMapping() = std::move(mapping);
}

void lookUp(const QString& name, const Callback<void(const QHostInfo&)>& found)
{
    const auto known = currentNames().constFind(name);
    if (known != currentNames().cend()) {
        QHostInfo info;
        info.setAddresses(*known);
        // A known name is answered by the scheduler too, so that callers meet the same order of
        // events either way. The copies in the lambda outlive this call, as its references may
        // not.
        Schedule::instance().after(0, [=] { found(info); });
        return;
    }
    QHostInfo::lookupHost(name, QCoreApplication::instance(),
                          [=](const QHostInfo& info) { UncaughtErrors::guard([&] { found(info); }); });
}

void setNames(Names names)
{
    currentNames() = std::move(names);
}

}  // namespace aulivo::hosts
