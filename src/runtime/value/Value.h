#pragma once

#include <QByteArray>
#include <QString>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/object/Object.h"

namespace aulivo {

class ValueList;
class ValueRecord;
template <class T>
struct KeptSpan;

/// A moment, in milliseconds since 1970 UTC.
struct Date {
    double epochMs = 0;
    friend bool operator==(Date, Date) = default;
};

/// The one dynamic value: what comes over the wire, out of JSON and stores, and rides on events and notifications.
/// Lists and records are shared: a change made through one holder is seen by all. `deepCopy` parts them.
class Value {
public:
    enum class Kind : std::uint8_t { Missing, Null, Boolean, Number, Text, List, Record, Date, Bytes, Object };
    using Entry = std::pair<QString, Value>;

    Value() = default;  ///< missing
    // NOLINTBEGIN(google-explicit-constructor): plain values are meant to turn into this one
    Value(std::nullptr_t) : _data(nullptr) {}
    template <std::same_as<bool> B>
    Value(B value) : _data(value)  // nothing else: pointers and enumerators would quietly become true
    {
    }
    template <class N>
        requires((std::is_arithmetic_v<N> && !std::same_as<N, bool>) ||
                 (std::is_enum_v<N> && std::convertible_to<N, double>))
    Value(N value) : _data(static_cast<double>(value))
    {
    }
    Value(QString value) : _data(std::move(value)) {}
    Value(const char* utf8) : _data(QString::fromUtf8(utf8)) {}
    Value(const char16_t* text) : _data(QString::fromUtf16(text)) {}
    Value(Date value) : _data(value) {}
    Value(QByteArray bytes) : _data(std::move(bytes)) {}
    template <std::derived_from<Object> T>
    Value(std::shared_ptr<T> object) : _data(dataOf(std::move(object)))
    {
    }
    // NOLINTEND(google-explicit-constructor)

    static Value list(std::vector<Value> items = {});
    static Value record(std::vector<Entry> entries = {});

    [[nodiscard]] Kind kind() const { return static_cast<Kind>(_data.index()); }
    [[nodiscard]] bool isMissing() const { return kind() == Kind::Missing; }
    [[nodiscard]] bool isNothing() const { return kind() <= Kind::Null; }  ///< missing or null
    [[nodiscard]] bool isBoolean() const { return kind() == Kind::Boolean; }
    [[nodiscard]] bool isNumber() const { return kind() == Kind::Number; }
    [[nodiscard]] bool isText() const { return kind() == Kind::Text; }
    [[nodiscard]] bool isList() const { return kind() == Kind::List; }
    [[nodiscard]] bool isRecord() const { return kind() == Kind::Record; }

    // Conversions never fail; the rules are those of the service's own scripts.
    [[nodiscard]] bool truth() const;            ///< false: missing, null, false, 0, NaN, ""; true: all else, also "0"
    [[nodiscard]] double toNumber() const;       ///< missing NaN, null 0, text decimal or 0x…, "" 0, other NaN
    [[nodiscard]] std::int32_t toInt32() const;  ///< cut toward zero, modulo 2^32; NaN and infinities 0
    [[nodiscard]] std::uint32_t toUInt32() const;
    [[nodiscard]] QString toText() const;  ///< shortest decimal; "undefined", "null"; lists joined by ","
    [[nodiscard]] QByteArray toBytes() const;
    template <class T>
    [[nodiscard]] std::shared_ptr<T> toObject() const  ///< none when it holds another kind of thing
    {
        const auto* object = std::get_if<std::shared_ptr<Object>>(&_data);
        return object ? std::dynamic_pointer_cast<T>(*object) : nullptr;
    }

    // Reading into lists and records: what is not there, or not in a list or record, is missing.
    [[nodiscard]] Value operator[](const QString& key) const;
    [[nodiscard]] Value operator[](const char* key) const { return (*this)[QString::fromUtf8(key)]; }
    [[nodiscard]] Value operator[](int index) const;
    [[nodiscard]] bool has(const QString& key) const;       ///< also true for a key that holds null
    [[nodiscard]] int size() const;                         ///< of a list or record, else 0
    [[nodiscard]] std::span<const Value> items() const&;    ///< of a list; invalid once the list changes
    [[nodiscard]] std::span<const Entry> entries() const&;  ///< in order of setting, also a list's named entries
    [[nodiscard]] KeptSpan<Value> items() &&;
    [[nodiscard]] KeptSpan<Entry> entries() &&;

    // Writing: only a list or record takes it, anything else throws Error.
    void set(const QString& key, Value value);
    void set(int index, Value value);  ///< grows the list; what lies between is missing
    void append(Value value);
    void remove(const QString& key);
    void removeAt(int index);
    void insert(int index, Value value);

    [[nodiscard]] Value deepCopy() const;
    [[nodiscard]] bool looselyEquals(const Value& other) const;  ///< 1, "1" and true are equal
    /// The same plain value, or the very same list, record or object.
    friend bool operator==(const Value& a, const Value& b) { return a._data == b._data; }

private:
    using Data = std::variant<std::monostate, std::nullptr_t, bool, double, QString, std::shared_ptr<ValueList>,
                              std::shared_ptr<ValueRecord>, Date, QByteArray, std::shared_ptr<Object>>;

    [[nodiscard]] static Data dataOf(std::shared_ptr<Object> object);  ///< null for none
    [[nodiscard]] ValueRecord* recordPart(bool create) const;

    Data _data;
};

/// Items or entries of a passing value: `for (… : message["data"].items())` keeps the list that it goes through.
template <class T>
struct KeptSpan : std::span<const T> {
    Value holder;
};

/// What a list holds: its items and, for associative lists from the wire, entries with names.
class ValueList {
public:
    std::vector<Value> items;
    std::shared_ptr<ValueRecord> named;
};

}  // namespace aulivo
