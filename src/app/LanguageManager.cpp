/*
 * Loads a language file over HTTP into a table of texts by key, and fills placeholders when a text
 * is read. Success and failure both end in one event, sent after the state is updated. Until a
 * response arrives, the texts of an earlier load stay in use.
 */
#include "app/LanguageManager.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "runtime/text/UnspacedLines.h"

namespace aulivo {

void LanguageManager::loadLanguage(const QString& url)
{
    _loader = make<HttpLoader>();
    _loader->addEventListener(HttpLoader::complete, {this, &LanguageManager::onLoaded});
    _loader->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, [this](const ErrorEvent& event) { fail(event.text()); }});
    // The header asks caches on the way for a fresh copy, so that changed texts arrive.
    _loader->load({.url = url, .headers = {{"pragma", "no-cache"}}});
}

void LanguageManager::onLoaded()
{
    _texts.clear();
    XmlNode languages;
    try {
        languages = XmlNode::parse(_loader->text());
    } catch (const Error&) {
    }
    // A file that failed to parse leaves the empty node, and so ends in the same failure as one
    // without a language.
    const auto all = languages.children("language");
    if (all.empty()) {
        fail({});
        return;
    }
    // Font and long words come from the first language element alone, while the texts of all
    // elements go into one table, where a later key replaces an earlier one.
    setFont(all.front());
    UnspacedLines::setLongWords(all.front().attribute("longWords").split(u' ', Qt::SkipEmptyParts));
    for (const XmlNode& language : all) {
        for (const XmlNode& text : language.children("string"))
            _texts.insert(text.attribute("key"), text.attribute("value"));
    }
    _isLoaded = true;
    dispatchEvent(COMPLETE);
}

void LanguageManager::fail(const QString& text)
{
    dispatchEvent(make<ErrorEvent>(ERROR, text));
}

QString LanguageManager::getValueByKey(const QString& key, const QStringList& arguments) const
{
    const auto found = _texts.constFind(key);
    if (found == _texts.cend())
        return key;
    QString text = *found;
    // Done before the arguments go in, so a backslash and n inside an argument stay as they are.
    // "{0} of {1}" with 3 and 5 becomes "3 of 5".
    text.replace(u"\\n"_s, u"\n"_s);
    for (qsizetype i = 0; i < arguments.size(); ++i)
        text.replace(QStringLiteral("{%1}").arg(i), arguments[i]);
    return text;
}

}  // namespace aulivo
