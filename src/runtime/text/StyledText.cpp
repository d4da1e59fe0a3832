/*
 * Turns a small part of HTML into plain text and a list of runs that carry colour, size and link.
 * One pass goes over the markup: a tag that can be read changes the current style, and what is
 * left goes through the decoding of references into the text. Opening a font or a tag puts the
 * style before it on a stack, and closing takes it back from there. Text without any style gets no
 * run, so the runs needn't cover the whole text.
 */
#include "runtime/text/StyledText.h"

#include <QHash>

namespace aulivo {
namespace {

/// A tag as it is written: its name in lower case and its attributes.
struct Tag {
    QString name;
    bool closes = false;
    QHash<QString, QString> attributes;
    qsizetype end = 0;  // behind its ">"
};

bool isBlank(QChar c)
{
    return c == u' ' || c == u'\t' || c == u'\n' || c == u'\r';
}

/// Goes through markup and collects text and runs.
class Reader {
public:
    explicit Reader(const QString& html) : _html(html) {}

    StyledText read()
    {
        while (_position < _html.size()) {
            const QChar c = _html[_position];
            // A "<" that lies in a stretch already given up as a tag goes straight into the text.
            if (c == u'<' && _position >= _plainUntil) {
                if (const auto tag = readTag()) {
                    _position = tag->end;
                    apply(*tag);
                    continue;
                }
            }
            add(readCharacter(_html, _position));
        }
        // The result is moved out of the member, so a reader is good for one call.
        return std::move(_result);
    }

private:
    struct Open {
        QString name;
        StyledText::Run before;
    };

    // Puts text behind what is there and lengthens the last run, or begins one. For a<font
    // size="20">bc</font> the "a" gets no run, "b" begins one at 1, and "c" makes its length 2.
    void add(const QString& text)
    {
        const qsizetype start = _result.text.size();
        _result.text += text;
        if (!_style.colour && !_style.size && _style.link.isEmpty())
            return;
        auto& runs = _result.runs;
        // A tag in between begins a new run even if the style is the same, so two links side by
        // side with one target stay two.
        if (_styleIsNew || runs.empty() || runs.back().start + runs.back().length != start) {
            runs.push_back(_style);
            // The current style carries no place of its own; start and length are filled in for
            // this run.
            runs.back().start = start;
            runs.back().length = 0;
            _styleIsNew = false;
        }
        runs.back().length += text.size();
    }

    /// None when the "<" opens nothing that looks like a tag. Then what has been looked at is text, and isn't looked at
    /// again.
    std::optional<Tag> readTag()
    {
        Tag tag;
        // A reference to the member, so that each return below leaves behind how far the reading
        // came.
        qsizetype& at = _plainUntil;
        at = _position + 1;
        const auto isAt = [&](char16_t c) { return at < _html.size() && _html[at] == c; };
        if (isAt(u'/')) {
            tag.closes = true;
            ++at;
        }
        while (at < _html.size() && _html[at].isLetterOrNumber() && _html[at].unicode() < 128)
            tag.name += _html[at++].toLower();
        // A name begins with a letter. That leaves "1 < 2", "<3" and "<!--" as text.
        if (tag.name.isEmpty() || !tag.name[0].isLetter())
            return std::nullopt;
        while (at < _html.size()) {
            // Slashes count as blanks here, so "<br/>" and "<br />" are both read as "<br>".
            while (at < _html.size() && (isBlank(_html[at]) || _html[at] == u'/'))
                ++at;
            if (isAt(u'>')) {
                tag.end = at + 1;
                return tag;
            }
            // An attribute takes at least one letter of its name or fails, so the loop moves on
            // each time.
            if (!readAttribute(tag, at))
                return std::nullopt;
        }
        return std::nullopt;
    }

    // Reads a name alone, a name with a quoted value or one with a bare value. False gives up the
    // whole tag, not just this attribute.
    bool readAttribute(Tag& tag, qsizetype& at) const
    {
        QString name;
        while (at < _html.size() && (_html[at].isLetterOrNumber() || _html[at] == u'-' || _html[at] == u':'))
            name += _html[at++].toLower();
        if (name.isEmpty())
            return false;
        while (at < _html.size() && isBlank(_html[at]))
            ++at;
        if (at >= _html.size() || _html[at] != u'=') {
            // A name that comes twice keeps its last value, here and below, since insert()
            // replaces.
            tag.attributes.insert(name, {});
            return true;
        }
        ++at;
        while (at < _html.size() && isBlank(_html[at]))
            ++at;
        if (at >= _html.size())
            return false;
        const QChar quote = _html[at];
        if (quote == u'"' || quote == u'\'') {
            // The closing quote is looked for before references are decoded. So &quot; doesn't end
            // the value, and a ">" within quotes doesn't end the tag.
            const qsizetype end = _html.indexOf(quote, at + 1);
            if (end < 0)
                return false;
            tag.attributes.insert(name, unescaped(_html.mid(at + 1, end - at - 1)));
            at = end + 1;
            return true;
        }
        const qsizetype start = at;
        // A slash belongs to a bare value: href=x/> gives "x/".
        while (at < _html.size() && !isBlank(_html[at]) && _html[at] != u'>' && _html[at] != u'<')
            ++at;
        tag.attributes.insert(name, unescaped(_html.mid(start, at - start)));
        return true;
    }

    static QString unescaped(const QString& text)
    {
        QString result;
        for (qsizetype at = 0; at < text.size();)
            result += readCharacter(text, at);
        return result;
    }

    void apply(const Tag& tag)
    {
        // The line feed goes through add(), so a run around it goes on across the break.
        if (tag.name == u"br") {
            add(u"\n"_s);
            return;
        }
        if (tag.name != u"font" && tag.name != u"a")
            return;
        if (tag.closes) {
            close(tag.name);
            return;
        }
        // Put on the stack even if no attribute turns out usable, so that the closing tag finds
        // its own opening and not one further out.
        _open.push_back({tag.name, _style});
        ++_openCounts[tag.name];
        _styleIsNew = true;
        if (tag.name == u"a") {
            // Without a href the link becomes empty, also inside another link, until this tag is
            // closed.
            _style.link = tag.attributes.value("href");
            return;
        }
        // A colour that can't be read leaves the one from outside.
        if (const QColor colour(tag.attributes.value("color")); colour.isValid())
            _style.colour = colour.rgb();
        bool isNumber = false;
        // The whole value has to be a number: "12px" fails and leaves the size as it was.
        const double size = tag.attributes.value("size").toDouble(&isNumber);
        if (isNumber && size > 0 && size < 1000)
            _style.size = size;
    }

    void close(const QString& name)
    {
        // Closes the innermost tag of this name and whatever was left open inside it. In
        // <a><font></a> the font goes first, then the a; a </font> after that finds a count of 0
        // and changes nothing.
        for (bool isOpen = _openCounts.value(name) > 0; isOpen;) {
            const Open last = std::move(_open.back());
            _open.pop_back();
            --_openCounts[last.name];
            _style = last.before;
            _styleIsNew = true;
            isOpen = last.name != name;
        }
    }

    /// The character at the given place, or what a reference there stands for.
    static QString readCharacter(const QString& text, qsizetype& at)
    {
        static const QHash<QString, QString> names = {{"lt", "<"},    {"gt", ">"},   {"amp", "&"},
                                                      {"quot", "\""}, {"apos", "'"}, {"nbsp", QString(QChar::Nbsp)}};
        // Keeps a lone "&" from searching the whole text for a ";". The highest code point, as
        // &#x10FFFF; or &#1114111;, takes 10 characters.
        constexpr qsizetype longestReference = 11;
        // Counted from the "&", not from the start of the text: &lt; gives 3, the name is the 2
        // characters between, and the place moves on by 4.
        const qsizetype end = text[at] == u'&' ? QStringView(text).mid(at, longestReference).indexOf(u';') : -1;
        if (end < 0)
            return text[at++];
        const QString name = text.mid(at + 1, end - 1);
        QString character = names.value(name);
        if (name.startsWith(u'#')) {
            bool isNumber = false;
            const bool isHexadecimal = name.startsWith(u"#x", Qt::CaseInsensitive);
            const uint code = isHexadecimal ? name.mid(2).toUInt(&isNumber, 16) : name.mid(1).toUInt(&isNumber);
            // Zero, surrogates and numbers beyond Unicode leave the character empty, and the "&"
            // is then kept as text.
            if (isNumber && code > 0 && code <= QChar::LastValidCodePoint && !QChar::isSurrogate(code)) {
                const char32_t character32 = code;
                // Above U+FFFF this makes two units. Starts and lengths of runs count units, so
                // both are in the run.
                character = QString::fromUcs4(&character32, 1);
            }
        }
        if (character.isEmpty())
            return text[at++];
        at += end + 1;
        return character;
    }

    // Not a copy: the markup has to outlive the reader.
    const QString& _html;
    qsizetype _position = 0;
    StyledText _result;
    StyledText::Run _style;
    bool _styleIsNew = true;
    std::vector<Open> _open;
    // Goes up and down with the stack, so that a closing tag without an opening one is known
    // without a search.
    QHash<QString, int> _openCounts;  // by name
    qsizetype _plainUntil = 0;        // there are no tags before
};

}  // namespace

StyledText StyledText::fromHtml(const QString& html)
{
    return Reader(html).read();
}

}  // namespace aulivo
