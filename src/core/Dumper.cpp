/*
 * Turns a value into indented text by mutual recursion: block writes the brackets and a line for
 * each entry, element chooses between a nested block and plain text. dump closes an outer block
 * with a semicolon and ends in a line break either way.
 */
#include "core/Dumper.h"

#include <QStringList>

namespace aulivo::Dumper {
namespace {

bool isBlock(const Value& value)
{
    // Dates and objects count as blocks too, so they are shown by their entries and not by their
    // text form.
    return value.isList() || value.isRecord() || value.kind() == Value::Kind::Date ||
           value.kind() == Value::Kind::Object;
}

/// The block from its opening bracket to its closing one.
QString block(const Value& value, const QString& indentation);

QString element(const Value& value, const QString& indentation)
{
    if (isBlock(value))
        return block(value, indentation);
    // The quotes tell the text "5" from the number 5.
    return value.isText() ? u'"' + value.toText() + u'"' : value.toText();
}

QString block(const Value& value, const QString& indentation)
{
    const QString inner = indentation + u'\t';
    QStringList lines;
    if (value.isList()) {
        for (const Value& item : value.items())
            lines.append(inner + element(item, inner));
    } else {
        for (const auto& [key, entry] : value.entries())
            lines.append(inner + key + u" : "_s + element(entry, inner));
    }
    const QString open = value.isList() ? u"["_s : u"{"_s;
    const QString close = value.isList() ? u"]"_s : u"}"_s;
    // Empty values stay on one line, as [] or {}. Otherwise the closing bracket returns to the
    // outer indentation, one tab less than the entries.
    return lines.isEmpty() ? open + close : open + u'\n' + lines.join(u",\n"_s) + u'\n' + indentation + close;
}

}  // namespace

QString dump(const Value& data)
{
    return (isBlock(data) ? block(data, {}) + u';' : data.toText()) + u'\n';
}

}  // namespace aulivo::Dumper
