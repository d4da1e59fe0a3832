#include "runtime/network/Hosts.h"

namespace aulivo::hosts {

namespace {

Mapping& currentMapping()
{
    static Mapping mapping;
    return mapping;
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

}  // namespace aulivo::hosts
