/*
 * Turns JSON text into values and values into JSON text. The Reader goes through the text once,
 * from left to right: value() picks a method by the next character, and lists and records call
 * value() again for what they hold. The Writer takes the same way back and appends each piece to
 * one string. Either throws an Error rather than give half a result, and one limit on depth serves
 * both.
 */
#include "runtime/encoding/Json.h"

#include <QDateTime>
#include <QTimeZone>
#include <cmath>

#include "runtime/object/Error.h"

namespace aulivo::json {
namespace {

// The outermost value has depth 0, so 201 levels pass and the next throws. Each level is a nested
// call, which the limit keeps from using up the stack; for the Writer it also ends a value that
// holds itself.
constexpr int deepest = 200;
const QString null = QStringLiteral("null");

class Reader {
public:
    explicit Reader(QStringView text) : _text(text) {}

    Value document()
    {
        Value result = value(0);
        skipBlanks();
        // One value is all that a text may hold: in "1 2" the 2 is left over and fails.
        if (_position != _text.size())
            fail();
        return result;
    }

private:
    Value value(int depth)
    {
        if (depth > deepest)
            fail();
        skipBlanks();
        switch (peek()) {
        case '{': return record(depth);
        case '[': return list(depth);
        case '"': return text();
        case 't': return word(u"true", true);
        case 'f': return word(u"false", false);
        case 'n': return word(u"null", nullptr);
        // Whatever begins no other value lands here, the end of the text too, and digits() refuses
        // it.
        default: return number();
        }
    }

    Value record(int depth)
    {
        Value result = Value::record();
        expect('{');
        if (takeIf('}'))
            return result;
        do {
            skipBlanks();
            const QString key = text();
            expect(':');
            result.set(key, value(depth + 1));
        } while (takeIf(','));
        expect('}');
        return result;
    }

    Value list(int depth)
    {
        Value result = Value::list();
        expect('[');
        if (takeIf(']'))
            return result;
        // After a comma another value must follow: in "[1,]" value() meets the bracket and fails.
        do {
            result.append(value(depth + 1));
        } while (takeIf(','));
        expect(']');
        return result;
    }

    QString text()
    {
        expect('"');
        QString result;
        // At the end of the text peek() gives no quote, so an unclosed text goes on to take(),
        // which fails.
        while (peek() != '"') {
            const QChar unit = take();
            if (unit < u' ')
                fail();
            result.append(unit == u'\\' ? escaped() : unit);
        }
        expect('"');
        return result;
    }

    QChar escaped()
    {
        const char16_t unit = take().unicode();
        switch (unit) {
        case '"':
        case '\\':
        case '/': return unit;
        case 'b': return u'\b';
        case 'f': return u'\f';
        case 'n': return u'\n';
        case 'r': return u'\r';
        case 't': return u'\t';
        case 'u': return codeUnit();
        default: fail();
        }
    }

    // Gives one UTF-16 unit. A character beyond 16 bits comes as two escapes, whose halves text()
    // appends one after the other. The digits 00e9 give 0, 0, 14 and 14 * 16 + 9 = 233.
    QChar codeUnit()
    {
        char16_t unit = 0;
        for (int digits = 0; digits < 4; ++digits) {
            const char16_t digit = take().toLower().unicode();
            if (digit >= '0' && digit <= '9')
                unit = unit * 16 + (digit - '0');
            else if (digit >= 'a' && digit <= 'f')
                unit = unit * 16 + (digit - 'a' + 10);
            else
                fail();
        }
        return unit;
    }

    // Looks no further than the word: in "nullx" the x is left to the callers, who find neither
    // comma, bracket nor end there.
    Value word(QStringView expected, const Value& meaning)
    {
        if (!_text.sliced(_position).startsWith(expected))
            fail();
        _position += expected.size();
        return meaning;
    }

    Value number()
    {
        const qsizetype begin = _position;
        takeIfHere('-');
        // A leading zero stands alone: "012" ends as a number after the 0, and the 1 then fails as
        // something left over.
        if (!takeIfHere('0'))
            digits();
        if (takeIfHere('.'))
            digits();
        if (takeIfHere('e') || takeIfHere('E')) {
            if (!takeIfHere('+'))
                takeIfHere('-');
            digits();
        }
        return _text.sliced(begin, _position - begin).toDouble();
    }

    void digits()
    {
        const auto isDigit = [this] { return peek() >= '0' && peek() <= '9'; };
        if (!isDigit())
            fail();
        while (isDigit())
            ++_position;
    }

    void skipBlanks()
    {
        while (peek() == ' ' || peek() == '\t' || peek() == '\n' || peek() == '\r')
            ++_position;
    }

    // The end reads as a null character, which no caller looks for, so the loops over blanks and
    // digits stop there without a check of their own.
    [[nodiscard]] char16_t peek() const { return _position < _text.size() ? _text[_position].unicode() : u'\0'; }

    QChar take()
    {
        if (_position >= _text.size())
            fail();
        return _text[_position++];
    }

    bool takeIfHere(char16_t unit)
    {
        const bool isHere = peek() == unit;
        _position += isHere ? 1 : 0;
        return isHere;
    }

    bool takeIf(char16_t unit)
    {
        skipBlanks();
        return takeIfHere(unit);
    }

    void expect(char16_t unit)
    {
        if (!takeIf(unit))
            fail();
    }

    [[noreturn]] void fail() const
    {
        throw Error(QStringLiteral("The text is no JSON, see character %1").arg(_position + 1));
    }

    QStringView _text;
    qsizetype _position = 0;
};

class Writer {
public:
    void write(const Value& value, int depth = 0)
    {
        if (depth > deepest)
            throw Error(QStringLiteral("A value too deeply nested for JSON"));
        switch (value.kind()) {
        case Value::Kind::Boolean: _result += value.toText(); break;
        case Value::Kind::Number: _result += std::isfinite(value.toNumber()) ? value.toText() : null; break;
        case Value::Kind::Text: writeText(value.toText()); break;
        case Value::Kind::Date: writeDate(value.toNumber()); break;
        case Value::Kind::List: writeList(value, depth); break;
        case Value::Kind::Record: writeRecord(value, depth); break;
        default: _result += null; break;
        }
    }

    [[nodiscard]] const QString& result() const { return _result; }

private:
    void writeList(const Value& list, int depth)
    {
        _result += u'[';
        for (const Value& item : list.items()) {
            separate(u'[');
            write(item, depth + 1);
        }
        _result += u']';
    }

    void writeRecord(const Value& record, int depth)
    {
        _result += u'{';
        for (const auto& [key, value] : record.entries()) {
            if (value.isMissing())
                continue;
            separate(u'{');
            writeText(key);
            _result += u':';
            write(value, depth + 1);
        }
        _result += u'}';
    }

    // Goes by the last character written: if that is still the opening bracket, nothing came
    // before. So an entry left out leaves no comma behind: a missing "a" and a "b" of 1 give
    // {"b":1}. No item ends in an opening bracket itself, as texts end with their quote.
    void separate(QChar opening)
    {
        if (!_result.endsWith(opening))
            _result += u',';
    }

    void writeText(const QString& text)
    {
        _result += u'"';
        for (qsizetype i = 0; i < text.size(); ++i) {
            const QChar unit = text[i];
            const bool isPair = unit.isHighSurrogate() && i + 1 < text.size() && text[i + 1].isLowSurrogate();
            if (isPair)
                _result += text.sliced(i++, 2);
            else if (unit == u'"' || unit == u'\\')
                _result += QString(u'\\') + unit;
            else if (unit < u' ' || unit.isSurrogate())  // half a pair would not survive UTF-8
                _result += QStringLiteral("\\u%1").arg(unit.unicode(), 4, 16, QChar(u'0'));
            else
                _result += unit;
        }
        _result += u'"';
    }

    void writeDate(double epochMs)
    {
        constexpr double furthest = 8.64e15;
        // Put as a negation, the test also catches NaN, for which the comparison is false. It must
        // come before the cast, since a double out of range has no defined qint64.
        if (!(std::abs(epochMs) <= furthest)) {
            _result += null;
            return;
        }
        const auto moment = QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(epochMs), QTimeZone::utc());
        // A date goes out as a text, so parse() gives it back as a text.
        writeText(moment.toString(Qt::ISODateWithMs));
    }

    QString _result;
};

}  // namespace

Value parse(const QString& text)
{
    return Reader(text).document();
}

QString write(const Value& value)
{
    Writer writer;
    writer.write(value);
    return writer.result();
}

}  // namespace aulivo::json
