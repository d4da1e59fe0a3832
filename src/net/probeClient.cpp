/*
 * Builds a method table whose handlers ignore their arguments: onBWCheck answers 0, the other two
 * an empty value.
 */
#include "net/probeClient.h"

namespace aulivo {

std::shared_ptr<MethodTable> probeClient()
{
    const auto ignore = [](const std::vector<Value>&) { return Value(); };
    const auto methods = make<MethodTable>();
    methods->set(u"onBWCheck"_s, [](const std::vector<Value>&) { return 0; });
    methods->set(u"onBWDone"_s, ignore);
    methods->set(u"close"_s, ignore);
    return methods;
}

}  // namespace aulivo
