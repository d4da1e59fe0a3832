#pragma once

#include "app/LanguageManager.h"
#include "app/Text.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The texts that every screen reads.
class MobileLanguageManager final : public Singleton<MobileLanguageManager, LanguageManager> {
public:
    using Singleton::Singleton;

    /// A `Text` with its placeholders filled in. Where there are none, the `Text` itself will do.
    [[nodiscard]] static QString getValue(Text text, const QStringList& arguments = {});
    /// Empty until a file is loaded.
    [[nodiscard]] const QString& defaultFontFamily() const { return _defaultFontFamily; }

protected:
    void setFont(const XmlNode& language) override { _defaultFontFamily = language.attribute("fontFamily"); }

private:
    QString _defaultFontFamily;
};

}  // namespace aulivo
