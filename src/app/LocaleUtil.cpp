/*
 * Maps a device's language tag to a locale of the client by its first part, whatever the case and
 * whether "-" or "_" separates the parts.
 */
#include "app/LocaleUtil.h"

#include <QRegularExpression>
#include <algorithm>
#include <array>

#include "core/LanguageType.h"

namespace aulivo::LocaleUtil {

QString getLanguage(const QString& value)
{
    const QString lower = value.toLower();
    const QString language = lower.section(QRegularExpression("[-_]"), 0, 0);
    if (language == u"in")  // as older devices call Indonesian
        return LanguageType::id_ID;
    if (language == u"zh") {
        // Script or region decides for Chinese: "zh-Hant" and "zh_HK" give zh_TW, while "zh-CN"
        // and a plain "zh" give zh_CN.
        static constexpr std::array traditional = {u"tw", u"hk", u"mo", u"hant"};
        const bool isTraditional =
            std::ranges::any_of(traditional, [&](const char16_t* mark) { return lower.contains(QStringView(mark)); });
        return isTraditional ? LanguageType::zh_TW : LanguageType::zh_CN;
    }
    // The underscore makes the whole language match: "t" doesn't find "th_TH". An empty value
    // looks for "_" at the start.
    const auto found = std::ranges::find_if(LanguageType::ALL,
                                            [&](const QString& locale) { return locale.startsWith(language + u'_'); });
    return found == LanguageType::ALL.end() ? LanguageType::DEFAULT : *found;
}

}  // namespace aulivo::LocaleUtil
