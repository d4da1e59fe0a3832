#pragma once

#include <QString>

namespace aulivo {

/// A text of the client, by its key in `assets/language_source.txt`: "LABEL_YES"_text. Wherever a QString is expected,
/// it turns into the words of the user's language; `MobileLanguageManager::getValue` fills in its placeholders.
class Text {
public:
    explicit constexpr Text(const char* key) : _key(key) {}

    operator QString() const;  // NOLINT(google-explicit-constructor): that's what it is for
    [[nodiscard]] constexpr const char* key() const { return _key; }

private:
    const char* _key;
};

consteval Text operator""_text(const char* key, std::size_t /*length*/)
{
    return Text(key);
}

}  // namespace aulivo
