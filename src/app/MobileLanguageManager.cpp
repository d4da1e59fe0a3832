/*
 * Reads a text by its compiled-in key from the one shared instance.
 */
#include "app/MobileLanguageManager.h"

namespace aulivo {

QString MobileLanguageManager::getValue(Text text, const QStringList& arguments)
{
    return getInstance()->getValueByKey(QString::fromLatin1(text.key()), arguments);
}

}  // namespace aulivo
