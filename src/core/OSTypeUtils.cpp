/*
 * Tells the operating system by a three-letter marker in the device's version text. The text is
 * read at the first query and kept in a shared object for later ones.
 */
#include "core/OSTypeUtils.h"

#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"

namespace aulivo::OSTypeUtils {
namespace {

struct System {
    QString versionText = Device::current().versionText;
};

bool hasMarker(QStringView marker)
{
    // Matches the exact case, at any position in the text.
    return Singletons::get<System>([] { return std::make_shared<System>(); })->versionText.contains(marker);
}

}  // namespace

bool isiOS()
{
    return hasMarker(u"IOS");
}

bool isAndroid()
{
    return hasMarker(u"AND");
}

bool isQnx()
{
    return hasMarker(u"QNX");
}

bool isWindows()
{
    return hasMarker(u"WIN");
}

bool isMacOS()
{
    return hasMarker(u"MAC");
}

bool isLinux()
{
    return hasMarker(u"LNX");
}

}  // namespace aulivo::OSTypeUtils
