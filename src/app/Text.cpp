/*
 * Resolves a Text at each conversion, so it follows the texts loaded at that moment.
 */
#include "app/Text.h"

#include "app/MobileLanguageManager.h"

namespace aulivo {

Text::operator QString() const
{
    return MobileLanguageManager::getValue(*this);
}

}  // namespace aulivo
