#pragma once

#include <QPointF>
#include <QStringList>
#include <optional>
#include <vector>

#include "data/limits.h"
#include "runtime/value/Value.h"

/// Reading values that servers sent.
namespace aulivo::wire {

/// Null for nothing: a text that wasn't sent is not the same as an empty one.
[[nodiscard]] inline QString text(const Value& value)
{
    return value.isNothing() ? QString() : value.toText().left(limits::textLength);
}

/// Of things of which there can't be more than `most`.
[[nodiscard]] inline int count(const Value& value, int most)
{
    return std::min(value.toInt32(), most);
}

/// Of all items of a list.
[[nodiscard]] inline QStringList texts(const Value& list)
{
    QStringList texts;
    for (const Value& item : list.items())
        texts.append(item.toText());
    return texts;
}

/// Of [x, y]; coordinates that weren't sent are NaN. None without a list.
[[nodiscard]] inline std::optional<QPointF> point(const Value& value)
{
    return value.isList() ? std::optional(QPointF(value[0].toNumber(), value[1].toNumber())) : std::nullopt;
}

/// All keys and values of a record. One whose keys are numbers may have arrived as a list.
[[nodiscard]] inline std::vector<Value::Entry> entries(const Value& value)
{
    std::vector<Value::Entry> all;
    int index = 0;
    for (const Value& item : value.items()) {
        if (!item.isMissing())
            all.emplace_back(QString::number(index), item);
        ++index;
    }
    all.insert(all.end(), value.entries().begin(), value.entries().end());
    return all;
}

}  // namespace aulivo::wire
