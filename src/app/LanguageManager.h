#pragma once

#include "runtime/encoding/XmlNode.h"
#include "runtime/http/HttpLoader.h"

namespace aulivo {

/// The client's texts in one language, by key. Dispatches "complete" when a file has been read, else an ErrorEvent
/// "error".
class LanguageManager : public EventSource {
public:
    static inline const QString COMPLETE = QStringLiteral("complete");
    static inline const QString ERROR = QStringLiteral("error");

    void loadLanguage(const QString& url);
    [[nodiscard]] bool isLoaded() const { return _isLoaded; }

    /// The text with its line breaks, "{0}" and so on filled; the key itself when there is no text. For keys that are
    /// computed or come from outside.
    [[nodiscard]] QString getValueByKey(const QString& key, const QStringList& arguments = {}) const;

protected:
    virtual void setFont(const XmlNode& language) = 0;

private:
    void onLoaded();
    void fail(const QString& text);

    std::shared_ptr<HttpLoader> _loader;
    QHash<QString, QString> _texts;
    bool _isLoaded = false;
};

}  // namespace aulivo
