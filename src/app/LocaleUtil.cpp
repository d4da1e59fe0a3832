#include "app/LocaleUtil.h"

#include <QRegularExpression>
#include <algorithm>
#include <array>

#include "app/LanguageType.h"

namespace aulivo::LocaleUtil {

QString getLanguage(const QString& value)
{
    const QString lower = value.toLower();
    const QString language = lower.section(QRegularExpression("[-_]"), 0, 0);
    if (language == u"ja")
        return LanguageType::ja_JP;
    if (language == u"th")
        return LanguageType::th_TH;
    if (language == u"in" || language == u"id")
        return LanguageType::id_ID;
    if (language != u"zh")
        return LanguageType::en_US;
    static constexpr std::array traditional = {u"tw", u"hk", u"mo", u"hant"};
    const bool isTraditional =
        std::ranges::any_of(traditional, [&](const char16_t* mark) { return lower.contains(QStringView(mark)); });
    return isTraditional ? LanguageType::zh_TW : LanguageType::zh_CN;
}

}  // namespace aulivo::LocaleUtil
