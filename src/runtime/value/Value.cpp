/*
 * Implements the dynamic value on top of the variant _data. kind() is the variant's index cast to
 * Kind, so both must list their alternatives in the same order. Lists and records sit behind
 * shared pointers, which is why a write through one copy shows in the others. Access by key goes
 * through recordPart(), which finds a record itself or the named entries of a list. Reads of the
 * wrong kind give missing or empty results, while setting or adding throws.
 */
#include "runtime/value/Value.h"

#include <cmath>
#include <limits>

#include "runtime/object/Error.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/ValueRecord.h"

namespace aulivo {

Value Value::list(std::vector<Value> items)
{
    Value value;
    auto list = std::make_shared<ValueList>();
    list->items = std::move(items);
    value._data = std::move(list);
    return value;
}

// A repeated key keeps its first place and takes the last value.
Value Value::record(std::vector<Entry> entries)
{
    Value value;
    value._data = std::make_shared<ValueRecord>(std::move(entries));
    return value;
}

bool Value::truth() const
{
    switch (kind()) {
    case Kind::Missing:
    case Kind::Null: return false;
    case Kind::Boolean: return std::get<bool>(_data);
    // NaN differs from 0, so it needs its own test.
    case Kind::Number: return std::get<double>(_data) != 0 && !std::isnan(std::get<double>(_data));
    case Kind::Text: return !std::get<QString>(_data).isEmpty();
    // Empty lists, records and bytes are true as well, unlike empty text.
    default: return true;
    }
}

double Value::toNumber() const
{
    switch (kind()) {
    case Kind::Null: return 0;
    case Kind::Boolean: return std::get<bool>(_data) ? 1 : 0;
    case Kind::Number: return std::get<double>(_data);
    case Kind::Text: return numbers::fromText(std::get<QString>(_data));
    case Kind::Date: return std::get<Date>(_data).epochMs;
    // Missing, lists, records, bytes and objects; toInt32() and toUInt32() turn this into 0.
    default: return std::numeric_limits<double>::quiet_NaN();
    }
}

std::int32_t Value::toInt32() const
{
    return numbers::toInt32(toNumber());
}

std::uint32_t Value::toUInt32() const
{
    return numbers::toUInt32(toNumber());
}

QString Value::toText() const
{
    switch (kind()) {
    case Kind::Missing: return QStringLiteral("undefined");
    case Kind::Null: return QStringLiteral("null");
    case Kind::Boolean: return std::get<bool>(_data) ? QStringLiteral("true") : QStringLiteral("false");
    case Kind::Number: return numbers::toText(std::get<double>(_data));
    case Kind::Text: return std::get<QString>(_data);
    // A date gives its milliseconds, not a calendar date.
    case Kind::Date: return numbers::toText(std::get<Date>(_data).epochMs);
    case Kind::Bytes: return QString::fromUtf8(std::get<QByteArray>(_data));
    case Kind::List: {
        QStringList texts;
        // Missing and null items leave an empty place: 1, null, "a" gives "1,,a". Inner lists run
        // into the outer one, as they use the same comma.
        for (const Value& item : items())
            texts.append(item.isNothing() ? QString() : item.toText());
        return texts.join(u',');
    }
    case Kind::Record:
    case Kind::Object: break;
    }
    return QStringLiteral("[object Object]");
}

QByteArray Value::toBytes() const
{
    // Text is not encoded here: any kind but Bytes gives an empty array.
    const auto* bytes = std::get_if<QByteArray>(&_data);
    return bytes ? *bytes : QByteArray();
}

Value Value::operator[](const QString& key) const
{
    const ValueRecord* record = recordPart(false);
    const Value* found = record ? record->find(key) : nullptr;
    // Returns a copy, which still shares its contents if it is a list or record.
    return found ? *found : Value();
}

Value Value::operator[](int index) const
{
    const auto all = items();
    return index >= 0 && index < static_cast<int>(all.size()) ? all[index] : Value();
}

bool Value::has(const QString& key) const
{
    const ValueRecord* record = recordPart(false);
    return record && record->find(key);
}

int Value::size() const
{
    // A list counts its items only, not its named entries.
    return static_cast<int>(isList() ? items().size() : entries().size());
}

std::span<const Value> Value::items() const&
{
    const auto* list = std::get_if<std::shared_ptr<ValueList>>(&_data);
    return list ? std::span<const Value>((*list)->items) : std::span<const Value>();
}

std::span<const Value::Entry> Value::entries() const&
{
    const ValueRecord* record = recordPart(false);
    return record ? std::span<const Entry>(record->entries()) : std::span<const Entry>();
}

KeptSpan<Value> Value::items() &&
{
    // On the named *this, items() picks the const& overload. Braces are evaluated left to right,
    // so the span is taken before the move empties this value. The items stay where they are, in
    // the shared list that the holder now keeps alive. entries() works the same way.
    return {items(), std::move(*this)};
}

KeptSpan<Value::Entry> Value::entries() &&
{
    return {entries(), std::move(*this)};
}

void Value::set(const QString& key, Value value)
{
    // Gives a list its record of named entries on the first such write.
    ValueRecord* record = recordPart(true);
    if (!record)
        throw Error(QStringLiteral("\"%1\" cannot be set on a value that is no record").arg(key));
    record->set(key, std::move(value));
}

namespace {

// Takes what get_if returns, null for any other kind, so that all item writers refuse in the same
// way. The reference is to the shared list itself.
std::vector<Value>& itemsToChange(const std::shared_ptr<ValueList>* list)
{
    if (!list)
        throw Error(QStringLiteral("a value that is no list takes no items"));
    return (*list)->items;
}

}  // namespace

void Value::set(int index, Value value)
{
    auto& all = itemsToChange(std::get_if<std::shared_ptr<ValueList>>(&_data));
    if (index < 0)
        throw Error(QStringLiteral("a list has no item %1").arg(index));
    // Setting item 5 of a list of two makes it six long, with 2 to 4 missing.
    if (index >= static_cast<int>(all.size()))
        all.resize(index + 1);
    all[index] = std::move(value);
}

void Value::append(Value value)
{
    itemsToChange(std::get_if<std::shared_ptr<ValueList>>(&_data)).push_back(std::move(value));
}

void Value::insert(int index, Value value)
{
    auto& all = itemsToChange(std::get_if<std::shared_ptr<ValueList>>(&_data));
    // A negative index inserts at the front, one beyond the end appends.
    all.insert(all.begin() + std::clamp<int>(index, 0, static_cast<int>(all.size())), std::move(value));
}

void Value::removeAt(int index)
{
    auto& all = itemsToChange(std::get_if<std::shared_ptr<ValueList>>(&_data));
    // An index outside the list is ignored, although a value that is no list throws.
    if (index >= 0 && index < static_cast<int>(all.size()))
        all.erase(all.begin() + index);
}

void Value::remove(const QString& key)
{
    // Unlike the other writers this accepts any kind: without a record there is nothing to remove.
    if (ValueRecord* record = recordPart(false))
        record->remove(key);
}

Value Value::deepCopy() const
{
    // Plain values need no parting; objects and bytes are returned as they are, so an object stays
    // shared.
    if (!isList() && !isRecord())
        return *this;
    Value copy = isList() ? list() : record();
    for (const Value& item : items())
        copy.append(item.deepCopy());
    // For a list these are its named entries, and set() puts them into those of the copy.
    for (const auto& [key, value] : entries())
        copy.set(key, value.deepCopy());
    return copy;
}

bool Value::looselyEquals(const Value& other) const
{
    // Missing and null equal each other and nothing else, not even 0 or "".
    if (isNothing() || other.isNothing())
        return isNothing() && other.isNothing();
    // Two lists are thus equal only if they are the very same one.
    if (kind() == other.kind())
        return *this == other;
    const auto isCompound = [](const Value& value) {
        // Relies on Bytes and Object being the last kinds. A date stands before them and is
        // compared as a number.
        return value.isList() || value.isRecord() || value.kind() >= Kind::Bytes;
    };
    if (isCompound(*this) || isCompound(other))
        return isCompound(*this) != isCompound(other) && (isText() || other.isText()) && toText() == other.toText();
    return toNumber() == other.toNumber();
}

Value::Data Value::dataOf(std::shared_ptr<Object> object)
{
    // No object becomes the kind Null, so that isNothing() holds for it.
    if (!object)
        return nullptr;
    return object;
}

// Null for other kinds, and for a list without named entries unless create is set. Can be const
// because the new record goes into the shared list, not into this value.
ValueRecord* Value::recordPart(bool create) const
{
    if (const auto* record = std::get_if<std::shared_ptr<ValueRecord>>(&_data))
        return record->get();
    const auto* list = std::get_if<std::shared_ptr<ValueList>>(&_data);
    if (!list)
        return nullptr;
    if (!(*list)->named && create)
        (*list)->named = std::make_shared<ValueRecord>();
    return (*list)->named.get();
}

}  // namespace aulivo
