#pragma once

#include <QStringList>

namespace aulivo {

/// The languages that the client speaks, by the names in the first line of `assets/language_source.txt`: `ja_JP`…
struct LanguageType {
#define AULIVO_LANGUAGE(name) static inline const QString name = QStringLiteral(#name);
#include "core/languages.inc"
#undef AULIVO_LANGUAGE
    static inline const QString DEFAULT = en_US;

    static inline const QStringList ALL = {
#define AULIVO_LANGUAGE(name) name,
#include "core/languages.inc"
#undef AULIVO_LANGUAGE
    };
};

}  // namespace aulivo
