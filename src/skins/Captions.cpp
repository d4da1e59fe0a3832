#include "skins/Captions.h"

namespace aulivo::captions {
namespace {

/// A key, then its words in each language. The first row names the languages.
const QList<QStringList>& table()
{
    static const QList<QStringList> rows = {
#include "skins/captions.inc"
    };
    return rows;
}

}  // namespace

QString find(const QString& words, const QString& locale)
{
    const qsizetype column = std::max<qsizetype>(table()[0].indexOf(locale), 1);
    QStringList all = words.split(u' ');
    for (QString& word : all) {
        const auto row = std::ranges::find_if(table(), [&](const QStringList& it) { return it.front() == word; });
        if (row != table().end())
            word = (*row)[column];
    }
    return all.join(u' ');
}

}  // namespace aulivo::captions
