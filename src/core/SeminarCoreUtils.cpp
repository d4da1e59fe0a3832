/*
 * Compares dotted version texts part by part and takes node trees apart recursively.
 */
#include "core/SeminarCoreUtils.h"

#include <QStringList>
#include <cmath>

#include "runtime/display/Node.h"
#include "runtime/value/Numbers.h"

namespace aulivo::SeminarCoreUtils {

int compareVersion(const QString& ver1, const QString& ver2)
{
    const QStringList parts1 = ver1.split(u'.');
    const QStringList parts2 = ver2.split(u'.');
    // Ends with the shorter text, so 1.2 and 1.2.5 count as equal, while 1.10 is newer than 1.9
    // because parts are compared as numbers.
    for (qsizetype i = 0; i < parts1.size() && i < parts2.size(); ++i) {
        const double part1 = numbers::fromText(parts1[i]);
        const double part2 = numbers::fromText(parts2[i]);
        if (std::isnan(part1) || std::isnan(part2))
            return 0;
        if (std::trunc(part1) != std::trunc(part2))
            return part1 > part2 ? 1 : -1;
    }
    return 0;
}

void removeAllChildren(Node& component)
{
    // Index of the next child to look at. It moves on only past children that stay; after a
    // removal the next child has moved up to the same index.
    int kept = 0;
    while (const auto child = component.childAt(kept)) {
        removeAllChildren(*child);
        if (component.keepsChildren())
            ++kept;
        else
            component.removeChild(child.get());
    }
}

}  // namespace aulivo::SeminarCoreUtils
