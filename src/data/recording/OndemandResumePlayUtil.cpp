/*
 * Looks up and saves resume positions in a list whose entries may have other uses too; an entry
 * counts only if both its "prop" and its "key" match.
 */
#include "data/recording/OndemandResumePlayUtil.h"

#include "data/LocalDataListPropertyType.h"
#include "runtime/value/Numbers.h"

namespace aulivo::OndemandResumePlayUtil {
namespace {

auto isOf(const QString& publicKey)
{
    return [publicKey](const Value& entry) {
        return entry["prop"] == LocalDataListPropertyType::RESUME && entry["key"] == publicKey;
    };
}

}  // namespace

OndemandStartPositionData getResumeDataFromPublicKey(const Value& list, const QString& publicKey)
{
    const auto items = list.items();
    const auto entry = std::ranges::find_if(items, isOf(publicKey));
    if (entry == items.end())
        return OndemandStartPositionData();
    // The list stores seconds, playback wants milliseconds: 12 becomes 12000.
    return OndemandStartPositionData((*entry)["sc"].toInt32(), numbers::toInt32((*entry)["s"].toNumber() * 1000),
                                     OndemandStartPositionType::RESUME);
}

Value getSaveData(const Value& list, const QString& publicKey, int sceneIndex, int secTime)
{
    std::vector<Value> items(list.items().begin(), list.items().end());
    // Searches from the end. The base of a reverse iterator lies one item behind the match, hence
    // std::prev before erasing.
    const auto previous = std::ranges::find_if(items.rbegin(), items.rend(), isOf(publicKey));
    if (previous != items.rend())
        items.erase(std::prev(previous.base()));
    items.push_back(Value::record(
        {{"prop", LocalDataListPropertyType::RESUME}, {"key", publicKey}, {"sc", sceneIndex}, {"s", secTime}}));
    // The new entry is at the end, so cutting from the front drops the oldest: two too many remove
    // the first two.
    const int surplus = static_cast<int>(items.size()) - LocalDataListPropertyType::MAX_LENGTH;
    if (surplus > 0)
        items.erase(items.begin(), items.begin() + surplus);
    return Value::list(std::move(items));
}

}  // namespace aulivo::OndemandResumePlayUtil
