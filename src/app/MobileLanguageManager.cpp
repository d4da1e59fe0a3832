#include "app/MobileLanguageManager.h"

#include "runtime/object/Singletons.h"

namespace aulivo {

std::shared_ptr<MobileLanguageManager> MobileLanguageManager::getInstance()
{
    return Singletons::get<MobileLanguageManager>([] { return make<MobileLanguageManager>(Key()); });
}

QString MobileLanguageManager::getValue(const QString& key, const QStringList& arguments)
{
    return getInstance()->getValueByKey(key, arguments);
}

}  // namespace aulivo
