#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

class SeminarDefine;

/// How the gateway's values are read. Missing, null, false, 0, NaN and "" count as empty; nothing ever fails.
namespace settings {

[[nodiscard]] QString toText(const Value& value);       ///< "" for an empty value, so also for the number 0
[[nodiscard]] double toNumber(const Value& value);      ///< 0 for an empty value, NaN for a text that is no number
[[nodiscard]] double toBufferTime(const Value& value);  ///< seconds, within their limit; 0 for what is no number
[[nodiscard]] std::int32_t toInteger(const Value& value);
[[nodiscard]] bool toFlag(const Value& value);   ///< of all texts only "1" is true
[[nodiscard]] Value toList(const Value& value);  ///< null for an empty value; else a list of its own, free to change

}  // namespace settings

/// One key of a settings record, read and converted anew by each call: `liveDefine->seminarId()`.
template <auto convert>
class Setting {
public:
    Setting(const SeminarDefine& record, const char* key) : _record(record), _key(QString::fromLatin1(key)) {}

    auto operator()() const;

private:
    const SeminarDefine& _record;
    QString _key;
};

using TextSetting = Setting<settings::toText>;
using NumberSetting = Setting<settings::toNumber>;
using BufferTimeSetting = Setting<settings::toBufferTime>;
using IntegerSetting = Setting<settings::toInteger>;
using FlagSetting = Setting<settings::toFlag>;
using ListSetting = Setting<settings::toList>;

}  // namespace aulivo
