/*
 * Names a value by its kind, and one that holds an object by the object's class: that path runs
 * from the overload for values through the one for objects to the one for types, which demangles.
 */
#include "runtime/object/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>

namespace aulivo::ClassName {

QString of(const std::type_info& type)
{
    int status = 0;
    // The demangler allocates its result with malloc, so it must go back through free, not delete.
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                           std::free);
    // On failure there is no demangled text, and the raw name from the type stands in.
    return QString::fromUtf8(status == 0 ? name.get() : type.name());
}

QString of(const Object& object)
{
    return of(typeid(object));
}

QString of(const Value& value)
{
    switch (value.kind()) {
    case Value::Kind::Missing: return QStringLiteral("undefined");
    case Value::Kind::Null: return QStringLiteral("null");
    case Value::Kind::Boolean: return QStringLiteral("Boolean");
    case Value::Kind::Number: return QStringLiteral("Number");
    case Value::Kind::Text: return QStringLiteral("String");
    case Value::Kind::List: return QStringLiteral("Array");
    case Value::Kind::Record: return QStringLiteral("Object");
    case Value::Kind::Date: return QStringLiteral("Date");
    case Value::Kind::Bytes: return QStringLiteral("ByteArray");
    // Objects leave the switch, since their name depends on the instance.
    case Value::Kind::Object: break;
    }
    return of(*value.toObject<Object>());
}

}  // namespace aulivo::ClassName
