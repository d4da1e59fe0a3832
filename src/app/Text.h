#pragma once

#include <QString>

namespace aulivo {

/// A text of the client. Every line of `assets/language_source.txt` has its own here: "Text::LABEL_YES". Wherever a
/// QString is expected, it turns into the words of the user's language; `MobileLanguageManager::getValue` fills in its
/// placeholders.
class Text {
public:
    operator QString() const;  // NOLINT(google-explicit-constructor): that's what it is for
    [[nodiscard]] constexpr const char16_t* key() const { return _key; }

#define AULIVO_TEXT(key) static const Text key;
#include "app/texts.inc"
#undef AULIVO_TEXT

private:
    explicit constexpr Text(const char16_t* key) : _key(key) {}

    const char16_t* _key;
};

#define AULIVO_TEXT(key) inline constexpr Text Text::key(u"" #key);
#include "app/texts.inc"
#undef AULIVO_TEXT

}  // namespace aulivo
