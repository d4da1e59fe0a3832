#pragma once

#include "app/LanguageManager.h"
#include "app/Text.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The texts that every screen reads.
class MobileLanguageManager final : public Singleton<MobileLanguageManager, LanguageManager> {
public:
    using Singleton::Singleton;

    [[nodiscard]] static QString getValue(Text text, const QStringList& arguments = {});
    [[nodiscard]] const QString& defaultFontFamily() const
    {
        return _defaultFontFamily;
    }  ///< empty until a file is loaded

protected:
    void setFont(const XmlNode& language) override { _defaultFontFamily = language.attribute("fontFamily"); }

private:
    QString _defaultFontFamily;
};

}  // namespace aulivo
