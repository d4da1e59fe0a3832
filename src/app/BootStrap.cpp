/*
 * Prepares the client in steps, the later ones started by events. run() picks the locale from the
 * device's first language and creates the skins at once; then the texts load, and only when they
 * are there is the version fetched. An error with the texts ends it with FAILED.
 */
#include "app/BootStrap.h"

#include "app/BuildVersion.h"
#include "app/LocaleUtil.h"
#include "app/MainModelLocator.h"
#include "app/MobileLanguageManager.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/platform/Device.h"
#include "skins/SkinConst.h"

namespace aulivo {

void BootStrap::run()
{
    const QString locale = LocaleUtil::getLanguage(Device::current().languages.value(0));
    // Aulivo::onBooted() takes the locale from here for toolkit::speak().
    MainModelLocator::getInstance()->locale = locale;
    SkinConst::create(locale);

    const auto texts = MobileLanguageManager::getInstance();
    texts->addEventListener(LanguageManager::COMPLETE, {this, &BootStrap::loadBuildVersion});
    texts->addEventListener(LanguageManager::ERROR, {this, [this] { dispatchEvent(FAILED); }});
    texts->loadLanguage(QStringLiteral("assets/language_%1.xml").arg(locale));
}

void BootStrap::loadBuildVersion()
{
    const auto version = BuildVersion::getInstance();
    // The version is only shown: the client starts without it, too
    version->addEventListener({BuildVersion::COMPLETE, ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, [this] { dispatchEvent(COMPLETE); }});
    version->load();
}

}  // namespace aulivo
