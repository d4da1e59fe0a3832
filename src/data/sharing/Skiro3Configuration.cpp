#include "data/sharing/Skiro3Configuration.h"

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// Every field as it is before a login fills it; its kind is the one that the field keeps.
Value emptyFields()
{
    Value fields = Value::record({{"captureSizeAsset", Value::list()},
                                  {"frameRateAsset", Value::list()},
                                  {"bitrateAsset", Value::list()},
                                  {"sharingKey", ""},
                                  {"useAsMultiCamera", false}});
    for (const char* number : {"captureWidth", "captureHeigth", "screenWidth", "screenHeigth", "captureFullScreen",
                               "frameRate", "bitrate", "maxCaptureWidth", "maxCaptureHeight", "quantizerMax",
                               "bestAllowedQ", "minDistanceToKeyframe", "autoKeyframe_threshold", "undershootPct"})
        fields.set(number, 0);
    return fields;
}

/// The value in the field's kind; missing when the field cannot hold it.
Value converted(const Value& value, Value::Kind kind)
{
    switch (kind) {
    case Value::Kind::Number: return value.toNumber();
    case Value::Kind::Text: return value.toText();
    case Value::Kind::Boolean: return value.truth();
    default: return value.isList() ? value : Value();
    }
}

}  // namespace

void Skiro3Configuration::create(const Value& data)
{
    fields() = emptyFields();
    for (const auto& [key, value] : data.entries()) {
        if (!fields().has(key))
            continue;
        const Value stored = converted(value, fields()[key].kind());
        if (!stored.isMissing())
            fields().set(key, stored);
    }
}

Value& Skiro3Configuration::fields()
{
    return Singletons::get<Skiro3Configuration>([] {
               auto record = make<Skiro3Configuration>();
               record->_fields = emptyFields();
               return record;
           })
        ->_fields;
}

}  // namespace aulivo
