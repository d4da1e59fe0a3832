#include "app/MainModelLocator.h"

#include "runtime/object/Singletons.h"

namespace aulivo {

std::shared_ptr<MainModelLocator> MainModelLocator::getInstance()
{
    return Singletons::get<MainModelLocator>([] { return make<MainModelLocator>(Key()); });
}

}  // namespace aulivo
