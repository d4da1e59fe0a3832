/*
 * Collects pictures of the same name from all the folders below one folder and puts them side by
 * side, five to a row. joinPictures() groups them by file name, and sheetOf() paints a group in
 * two passes: the first finds the widest row, the second draws.
 */
#include "walk/joinPictures.h"

#include <QDir>
#include <QImage>
#include <QPainter>
#include <map>

namespace aulivo::testing {
namespace {

constexpr int pictureHeight = 400;
constexpr int gap = 8;
constexpr int columns = 5;

QImage sheetOf(const std::vector<QImage>& pictures)
{
    int width = 0;
    int x = 0;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        // Pictures keep their own widths, so each row is added up by itself, starting from 0.
        x = (i % columns == 0 ? 0 : x) + pictures[i].width() + gap;
        width = std::max(width, x);
    }
    // Rounds up: 11 pictures give 15 / 5 = 3 rows.
    const int rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
    QImage sheet(width, rows * (pictureHeight + gap), QImage::Format_ARGB32);
    sheet.fill(Qt::transparent);
    QPainter painter(&sheet);
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        x = i % columns == 0 ? 0 : x;
        painter.drawImage(x, static_cast<int>(i / columns) * (pictureHeight + gap), pictures[i]);
        x += pictures[i].width() + gap;
    }
    return sheet;
}

}  // namespace

void joinPictures(const QString& folder)
{
    std::map<QString, std::vector<QImage>> states;
    const QDir all(folder);
    // Only folders are read, so sheets that an earlier call saved next to them aren't taken for
    // pictures.
    for (const QString& run : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        const QDir pictures(all.filePath(run));
        for (const QString& state : pictures.entryList({u"*.png"_s}))
            states[state].push_back(
                QImage(pictures.filePath(state)).scaledToHeight(pictureHeight, Qt::SmoothTransformation));
    }
    for (const auto& [state, pictures] : states)
        sheetOf(pictures).save(all.filePath(state));
}

}  // namespace aulivo::testing
