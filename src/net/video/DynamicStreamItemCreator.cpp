/*
 * Turns the number of bitrates into a playlist: the names come from the CDN's configuration or are
 * numbered from the encoder's prefix, and create() ranks them by their place in that list.
 */
#include "net/video/DynamicStreamItemCreator.h"

#include <algorithm>

#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/object/Error.h"

namespace aulivo::DynamicStreamItemCreator {

DynamicStreamItem create(std::optional<int> length)
{
    if (!LiveDefine::initialized())
        throw Error(u"DynamicStreamItemCreator : SeminarDefine hasnot been initialized."_s);
    DynamicStreamItem item;
    // The rates are only ranks: three names get 1, 2 and 3, which preserves their order in the
    // item.
    double rate = 0;
    for (const QString& name : getDynamicStreamNames(length))
        item.addStream(name, ++rate);
    return item;
}

QStringList getDynamicStreamNames(std::optional<int> length)
{
    // The argument of value_or is evaluated even when a length is given, so a current session must
    // exist either way.
    const int count = length.value_or(LiveSession::current()->presentersMultiBitrateLength());
    QStringList names;
    if (LiveStreamManager::watchesOverCdn()) {
        names = AkamaiConfiguration::multiBitrateStreamNames();
        // Drops from the low end: of three names with a count of 2 the last two stay. With a count
        // of 0 one name is still kept, while the numbered names below would be none.
        while (names.size() > std::max(1, count))
            names.removeFirst();
        return names;
    }
    const auto define = LiveDefine::getInstance();
    const QString prefix = define ? define->fmleStreamPrefix() : QString();
    for (int number = 1; number <= count; ++number)
        names.append(prefix + QString::number(number));
    return names;
}

}  // namespace aulivo::DynamicStreamItemCreator
