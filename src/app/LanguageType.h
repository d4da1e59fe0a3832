/*
 * Names locales as language, underscore and region, a form in which a prefix such as "ja_" finds a
 * language.
 */
#pragma once

#include <QString>

namespace aulivo {

/// The languages that the client speaks.
struct LanguageType {
    static inline const QString ja_JP = QStringLiteral("ja_JP");
    static inline const QString en_US = QStringLiteral("en_US");
    static inline const QString zh_CN = QStringLiteral("zh_CN");
    static inline const QString zh_TW = QStringLiteral("zh_TW");
    static inline const QString th_TH = QStringLiteral("th_TH");
    static inline const QString id_ID = QStringLiteral("id_ID");
    // Copies en_US, so it must stay below it: these constants are initialised in the order of
    // their declaration.
    static inline const QString DEFAULT = en_US;
};

}  // namespace aulivo
