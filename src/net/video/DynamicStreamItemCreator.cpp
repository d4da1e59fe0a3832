#include "net/video/DynamicStreamItemCreator.h"

#include <algorithm>

#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "runtime/object/Error.h"

namespace aulivo::DynamicStreamItemCreator {
namespace {

QStringList namesOnCdn(int length)
{
    QStringList names = {AkamaiConfiguration::highBitrateStreamName()};
    if (length > 1)
        names.prepend(AkamaiConfiguration::middleBitrateStreamName());
    if (length > 2)
        names.prepend(AkamaiConfiguration::lowBitrateStreamName());
    return names;
}

}  // namespace

DynamicStreamItem create(std::optional<int> length)
{
    if (!LiveDefine::initialized())
        throw Error(u"DynamicStreamItemCreator : SeminarDefine hasnot been initialized."_s);
    DynamicStreamItem item;
    double rate = 0;
    for (const QString& name : getDynamicStreamNames(length))
        item.addStream(name, ++rate);
    return item;
}

QStringList getDynamicStreamNames(std::optional<int> length)
{
    const auto session = LiveSession::current();
    const int published = session->presentersMultiBitrateLength();
    if (LiveRelayConfiguration::getInstance()->useAkamai() && session->myUser()->asAudience()) {
        const auto offered = static_cast<int>(AkamaiConfiguration::multiBitrateStreamNames().size());
        return namesOnCdn(length.value_or(std::min(published, offered)));
    }
    const auto define = LiveDefine::getInstance();
    const QString prefix = define ? define->fmleStreamPrefix() : QString();
    QStringList names;
    for (int number = 1; number <= length.value_or(published); ++number)
        names.append(prefix + QString::number(number));
    return names;
}

}  // namespace aulivo::DynamicStreamItemCreator
