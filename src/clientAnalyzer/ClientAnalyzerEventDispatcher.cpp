#include "clientAnalyzer/ClientAnalyzerEventDispatcher.h"

#include "runtime/object/Singletons.h"

namespace aulivo {

std::shared_ptr<ClientAnalyzerEventDispatcher> ClientAnalyzerEventDispatcher::getInstance()
{
    return Singletons::get<ClientAnalyzerEventDispatcher>([] { return make<ClientAnalyzerEventDispatcher>(Key()); });
}

}  // namespace aulivo
