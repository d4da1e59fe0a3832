#include "app/MainModelLocator.h"

namespace aulivo {

}  // namespace aulivo
