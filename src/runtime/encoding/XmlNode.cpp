/*
 * Reads a whole XML document into a tree of elements that stays unchanged afterwards. meant()
 * first rewrites the text, then the Reader pulls tokens from Qt's stream reader and calls itself
 * for each child element. Nodes only point to shared elements, so copying one copies no subtree,
 * and an empty node stands for what was not found.
 */
#include "runtime/encoding/XmlNode.h"

#include <QXmlStreamReader>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

/// Of XML's own white space only: an ideographic space begins a Japanese paragraph and stays.
QStringView trimmed(QStringView text)
{
    const auto isBlank = [](QChar unit) { return unit == u' ' || unit == u'\t' || unit == u'\n' || unit == u'\r'; };
    while (!text.isEmpty() && isBlank(text.front()))
        text = text.sliced(1);
    while (!text.isEmpty() && isBlank(text.back()))
        text.chop(1);
    return text;
}

/// How much is no tag from here on, though it begins like one.
qsizetype lengthOfOther(QStringView xml)
{
    constexpr std::pair<QStringView, QStringView> others[] = {
        {u"<!--", u"-->"}, {u"<![CDATA[", u"]]>"}, {u"<?", u"?>"}};
    for (const auto& [first, last] : others) {
        if (!xml.startsWith(first))
            continue;
        // The search starts behind the opening, or dashes of the opening could count as part of
        // the end. What never closes is passed on whole, for the XML reader to refuse.
        const qsizetype end = xml.indexOf(last, first.size());
        return end < 0 ? xml.size() : end + last.size();
    }
    return 0;
}

/// As people mean their texts: blank lines before the document don't count. Those in an attribute do, yet XML has its
/// readers turn them into blanks.
QString meant(QStringView xml)
{
    xml = trimmed(xml.startsWith(QChar::ByteOrderMark) ? xml.sliced(1) : xml);
    QString text;
    text.reserve(xml.size());
    QChar end;  // of the tag or, within it, the attribute that we are in
    // Outside of tags, end is null. With b="x>y" in a tag it goes from > to the quote, so that the
    // > in the value closes nothing, and back to > at the second quote.
    for (qsizetype i = 0; i < xml.size(); ++i) {
        const QChar unit = xml[i];
        if (end.isNull() && unit == u'<') {
            if (const qsizetype other = lengthOfOther(xml.sliced(i)); other > 0) {
                text += xml.sliced(i, other);
                i += other - 1;
                continue;
            }
            end = u'>';
        } else if (unit == end) {
            end = unit == u'>' ? QChar() : QChar(u'>');
        } else if (end == u'>' && (unit == u'"' || unit == u'\'')) {
            end = unit;
        } else if (!end.isNull() && end != u'>' && (unit == u'\n' || unit == u'\r')) {
            // Written as a character reference, a line break reaches the attribute's value
            // unchanged.
            text += unit == u'\n' ? u"&#10;" : u"&#13;";
            continue;
        }
        text += unit;
    }
    return text;
}

}  // namespace

struct XmlNode::Element {
    QString name;
    QString namespaceUri;
    QString text;
    QXmlStreamAttributes attributes;
    std::vector<XmlNode> children;
};

class XmlNode::Reader {
public:
    explicit Reader(const QString& text) : _xml(meant(text)) {}

    XmlNode document()
    {
        XmlNode root;
        // Runs on past the root's end, so that anything wrong behind it is found too. An error
        // also ends the loop, and what was read by then is thrown away.
        while (!_xml.atEnd()) {
            if (_xml.readNext() == QXmlStreamReader::StartElement)
                root = element(0);
        }
        if (_xml.hasError())
            throw Error(
                QStringLiteral("The text is no XML, see line %1: %2").arg(_xml.lineNumber()).arg(_xml.errorString()));
        return root;
    }

private:
    XmlNode element(int depth)
    {
        constexpr int deepest = 200;
        if (depth > deepest)
            throw Error(QStringLiteral("The XML is too deeply nested"));
        const auto element = std::make_shared<Element>();
        element->name = _xml.name().toString();
        element->namespaceUri = _xml.namespaceUri().toString();
        element->attributes = _xml.attributes();

        QString text;
        while (!_xml.atEnd()) {
            const auto token = _xml.readNext();
            if (token == QXmlStreamReader::Characters) {
                text += _xml.text();
                continue;
            }
            // A run of text ends at any other token and is trimmed by itself: "a ", a child and "
            // c" give "ac". This comes before the break, or the text after the last child would be
            // lost.
            element->text += trimmed(text);
            text.clear();
            if (token == QXmlStreamReader::EndElement)
                break;
            if (token == QXmlStreamReader::StartElement)
                element->children.push_back(this->element(depth + 1));
        }
        XmlNode node;
        node._element = element;
        return node;
    }

    QXmlStreamReader _xml;
};

XmlNode XmlNode::parse(const QString& text)
{
    return Reader(text).document();
}

QString XmlNode::name() const
{
    return _element ? _element->name : QString();
}

QString XmlNode::namespaceUri() const
{
    return _element ? _element->namespaceUri : QString();
}

QString XmlNode::text() const
{
    return _element ? _element->text : QString();
}

// Looks by the qualified name: an attribute written with a prefix is found only with it.
QString XmlNode::attribute(const QString& name) const
{
    return _element ? _element->attributes.value(name).toString() : QString();
}

std::vector<XmlNode> XmlNode::children() const
{
    return _element ? _element->children : std::vector<XmlNode>();
}

std::vector<XmlNode> XmlNode::children(const QString& name) const
{
    auto all = children();
    // Children come from element(), which sets _element in each, so it needs no check here.
    std::erase_if(all, [&](const XmlNode& child) { return child._element->name != name; });
    return all;
}

std::vector<XmlNode> XmlNode::children(const QString& namespaceUri, const QString& name) const
{
    auto all = children(name);
    std::erase_if(all, [&](const XmlNode& child) { return child._element->namespaceUri != namespaceUri; });
    return all;
}

// A chain of calls may run through something missing: an empty node has no children and so gives
// an empty node again.
XmlNode XmlNode::child(const QString& name) const
{
    const auto all = children(name);
    return all.empty() ? XmlNode() : all.front();
}

XmlNode XmlNode::child(const QString& namespaceUri, const QString& name) const
{
    const auto all = children(namespaceUri, name);
    return all.empty() ? XmlNode() : all.front();
}

}  // namespace aulivo
