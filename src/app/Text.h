#pragma once

namespace aulivo {

/// The key of a text. Every line of `assets/language_source.txt` has its own here: "Text::LABEL_YES".
class Text {
public:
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
