#include "clientAnalyzer/ClientAnalyzerEventDispatcher.h"

namespace aulivo {

}  // namespace aulivo
