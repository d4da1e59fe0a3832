/*
 * Turns lines of text into calls of functions. teach() makes a pattern of each sentence; play()
 * understands the whole script first and only then runs or schedules what it found, so that one
 * wrong line stops all of it. Sentences have to be taught before they are played, and where
 * several fit, the one taught first wins.
 */
#include "service/seminar/Script.h"

#include "runtime/object/Callback.h"
#include "runtime/object/Error.h"
#include "runtime/time/Schedule.h"

namespace aulivo::service {
namespace {

// The first character must be a letter, since digits and signs equal their own capitals and would
// pass for a place.
bool isPlace(const QString& word)
{
    return word.front().isLetter() && word == word.toUpper();
}

QString formOf(const QString& word)
{
    if (word == u"VALUE")
        return u"(.+)"_s;
    // A quoted text counts as one word, spaces included; fixed words are escaped to match
    // literally.
    return isPlace(word) ? uR"(("[^"]*"|\S+))"_s : QRegularExpression::escape(word);
}

QString withoutQuotes(const QString& word)
{
    const bool isQuoted = word.size() > 1 && word.startsWith(u'"') && word.endsWith(u'"');
    return isQuoted ? word.mid(1, word.size() - 2) : word;
}

double msOf(const QString& number, const QString& unit)
{
    return number.toDouble() * (unit == u"ms" ? 1 : unit == u"s" ? 1000 : 60'000);
}

}  // namespace

void Script::teach(const QString& sentence, Deed deed)
{
    QStringList forms;
    for (const QString& word : sentence.split(u' '))
        forms.append(formOf(word));
    // Anchored at both ends: "WHO presents" must not take "Anna presents with an encoder".
    _rules.push_back({sentence, QRegularExpression(u"^"_s + forms.join(uR"(\s+)"_s) + u'$'), std::move(deed)});
}

QStringList Script::sentences() const
{
    QStringList sentences;
    for (const Rule& rule : _rules)
        sentences.append(rule.sentence);
    return sentences;
}

void Script::play(const QString& script)
{
    // A # begins a comment only at the start or after a space, and only if no quote follows, so
    // "room #3" in quotes stays whole. A line without a time has empty captures, which msOf()
    // makes 0: it happens at once.
    static const QRegularExpression form(uR"(^(?:at\s+([\d.]+)\s*(ms|s|min)\s*:)?\s*(.*?)\s*(?:(?:^|\s)#[^"]*)?$)"_s);
    std::vector<std::pair<double, std::function<void()>>> happenings;
    for (const QString& line : script.split(u'\n')) {
        const auto match = form.match(line.trimmed());
        const QString what = match.captured(3);
        if (what == u"again")
            happenings.emplace_back(msOf(match.captured(1), match.captured(2)), [this, script] { play(script); });
        else if (!what.isEmpty())
            happenings.emplace_back(msOf(match.captured(1), match.captured(2)), understand(what));
    }
    for (auto& [ms, happen] : happenings) {
        if (ms > 0)
            Schedule::instance().after(ms, Callback<void()>(this, std::move(happen)));
        else
            happen();
    }
}

std::function<void()> Script::understand(const QString& happening) const
{
    for (const auto& [sentence, form, deed] : _rules) {
        const auto match = form.match(happening);
        if (!match.hasMatch())
            continue;
        Words words = match.capturedTexts().mid(1);
        const auto value = sentence.endsWith(u"VALUE") ? std::prev(words.end()) : words.end();
        // A VALUE keeps its quotes, as a JSON string needs them.
        std::transform(words.begin(), value, words.begin(), withoutQuotes);
        return [deed = deed, words] { deed(words); };
    }
    throw Error(u"The script cannot say: %1\nIt knows: %2\nA name or text of several words stands in quotes."_s.arg(
        happening, likeliest(happening)));
}

/// The sentences that have most words in common with it.
QString Script::likeliest(const QString& happening) const
{
    const QStringList said = happening.split(u' ');
    // Starting at 1 leaves out sentences without a common word. "Anna presents with encoder"
    // shares three words with "WHO presents with an encoder" but two with "WHO presents with a
    // converter", so the former displaces the latter.
    qsizetype most = 1;
    QStringList likeliest;
    for (const Rule& rule : _rules) {
        const QStringList words = rule.sentence.split(u' ');
        const auto common =
            std::ranges::count_if(words, [&](const QString& word) { return !isPlace(word) && said.contains(word); });
        if (common > most)
            likeliest.clear();
        if (common >= most)
            likeliest.append(rule.sentence);
        most = std::max<qsizetype>(most, common);
    }
    return likeliest.isEmpty() ? sentences().join(u'\n') : likeliest.join(u", "_s);
}

}  // namespace aulivo::service
