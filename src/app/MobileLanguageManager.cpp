#include "app/MobileLanguageManager.h"

namespace aulivo {

QString MobileLanguageManager::getValue(const QString& key, const QStringList& arguments)
{
    return getInstance()->getValueByKey(key, arguments);
}

}  // namespace aulivo
