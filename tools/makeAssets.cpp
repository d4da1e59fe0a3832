/// Makes the files that come with the client: "make_assets <texts> <icon> <folder>".

#include <QDir>
#include <QFile>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>
#include <QTextStream>
#include <QXmlStreamWriter>
#include <cstdio>

#include "skins/Palette.h"

namespace {

/// One for each device factor there is, named after its hundredfold.
constexpr int backgroundScales[] = {87, 100, 131, 175, 200, 262};

/// The first line names the languages, the second their fonts, the fourth their long words, of which each file gets
/// all: people also read what others write. Keys in small letters are for pictures.
bool writeLanguage(const QList<QStringList>& texts, int column, const QString& folder)
{
    QFile file(QStringLiteral("%1/language_%2.xml").arg(folder, texts[0][column]));
    if (!file.open(QIODevice::WriteOnly))
        return false;
    file.write("\xEF\xBB\xBF");
    QXmlStreamWriter xml(&file);
    xml.setAutoFormatting(true);
    xml.writeStartDocument();
    xml.writeStartElement("languages");
    xml.writeStartElement("language");
    xml.writeAttribute("fontFamily", texts[1][column]);
    xml.writeAttribute("longWords", texts[3].sliced(1).join(u' '));
    for (const QStringList& text : texts) {
        if (text.front().front().isLower())
            continue;
        xml.writeEmptyElement("string");
        xml.writeAttribute("key", text.front());
        xml.writeAttribute("value", text[column]);
    }
    xml.writeEndDocument();
    return !xml.hasError() && file.flush();
}

bool writeLanguages(const QString& source, const QString& folder)
{
    QFile file(source);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
        return false;
    QList<QStringList> texts;
    for (const QString& line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        texts.append(line.split(u'\t'));
        if (texts.back().size() != texts.front().size()) {
            std::fprintf(stderr, "%s: wrong number of columns: %s\n", qUtf8Printable(source), qUtf8Printable(line));
            return false;
        }
    }
    for (int column = 1; column < texts.front().size(); ++column) {
        if (!writeLanguage(texts, column, folder))
            return false;
    }
    return true;
}

/// A calm field of soft light that rooms lie on; views stretch it to their size.
bool writeBackground(int scale, const QString& folder)
{
    const QSize size(800 * scale / 100, 600 * scale / 100);
    QImage picture(size, QImage::Format_RGB32);
    QPainter painter(&picture);
    QLinearGradient slope(0, 0, 0, size.height());
    slope.setColorAt(0, aulivo::palette::roomTop);
    slope.setColorAt(1, aulivo::palette::room);
    painter.fillRect(picture.rect(), slope);
    QRadialGradient light(QPointF(size.width() * 0.5, 0), size.width() * 0.7);
    light.setColorAt(0, QColor(255, 255, 255, 22));
    light.setColorAt(1, QColor(255, 255, 255, 0));
    painter.fillRect(picture.rect(), light);
    painter.end();

    const QString home = QStringLiteral("%1/skins/%2").arg(folder).arg(scale);
    return QDir().mkpath(home) && picture.save(home + "/DefaultBackground.png");
}

/// For the window: many panels and lists of windows look for it nowhere else.
bool writeIcon(const QString& source, const QString& folder)
{
    QSvgRenderer drawing(source);
    QImage picture(128, 128, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    drawing.render(&painter);
    painter.end();
    return drawing.isValid() && picture.save(folder + "/icon.png");
}

}  // namespace

int main(int argc, char** argv)
{
    if (argc != 4)
        return 2;
    const QString folder = QString::fromLocal8Bit(argv[3]);
    bool made = writeLanguages(QString::fromLocal8Bit(argv[1]), folder);
    made = writeIcon(QString::fromLocal8Bit(argv[2]), folder) && made;
    for (const int scale : backgroundScales)
        made = writeBackground(scale, folder) && made;
    return made ? 0 : 1;
}
