/*
 * Checks the language files that the client loads against the table of texts named by
 * AULIVO_TEXTS, and the table against itself. Some tests load a language through
 * MobileLanguageManager and ask it for texts; others read only the table and look at its keys,
 * scripts and fonts. The manager is a singleton that keeps its language between tests, so tests
 * that depend on a fresh one clear the singletons first.
 */
#include <gtest/gtest.h>

#include <QFile>
#include <QFontMetrics>
#include <QRegularExpression>

#include "app/LocaleUtil.h"
#include "app/MobileLanguageManager.h"
#include "core/LanguageType.h"
#include "runtime/object/Singletons.h"
#include "runtime/text/Fonts.h"
#include "support/WordInText.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

// Returns once loading is over, whether it worked or not, so that callers can also use it for a
// file that doesn't exist. They have to check the outcome themselves.
void load(const QString& locale)
{
    bool isOver = false;
    const auto texts = MobileLanguageManager::getInstance();
    // Both listeners refer to the local isOver, which is why the wait below must see one of the
    // two events before this function returns.
    texts->addEventListener(LanguageManager::COMPLETE, [&] { isOver = true; });
    texts->addEventListener(LanguageManager::ERROR, [&] { isOver = true; });
    texts->loadLanguage(QStringLiteral("assets/language_%1.xml").arg(locale));
    EXPECT_TRUE(testing::waitFor([&] { return isOver; }));
}

/// As it was written: the languages, their fonts, then the texts.
QList<QStringList> table()
{
    QFile file(AULIVO_TEXTS);
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    QList<QStringList> lines;
    // Empty lines are dropped, so the row numbers used below count only lines with content. Empty
    // cells within a line stay, which keeps the columns aligned.
    for (const QString& line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts))
        lines.append(line.split(u'\t'));
    return lines;
}

TEST(LanguageTest, everyLanguageHasItsTextsAndItsFont)
{
    const auto lines = table();
    // The row is dereferenced below without a check, so the table has to contain LABEL_YES.
    const auto yes = std::ranges::find_if(lines, [](const QStringList& line) { return line[0] == u"LABEL_YES"; });
    for (const QString& locale : LanguageType::ALL) {
        // Without this, a locale that fails to load could pass with the texts of the one before
        // it.
        Singletons::clear();
        load(locale);
        // The first row names the locale of each column, so the position of a locale there is also
        // the position of its text in any other row.
        EXPECT_EQ(MobileLanguageManager::getValue("LABEL_YES"_text), yes->at(lines[0].indexOf(locale)));
        EXPECT_FALSE(MobileLanguageManager::getInstance()->defaultFontFamily().isEmpty());
    }
}

TEST(LanguageTest, fillsInArgumentsAndBreaksLines)
{
    Singletons::clear();
    // Nothing is loaded yet, and the key itself stands in for the text. The last line of this test
    // expects the same for an unknown key after loading.
    EXPECT_EQ(MobileLanguageManager::getValue("LABEL_YES"_text), "LABEL_YES");
    load(LanguageType::en_US);
    EXPECT_TRUE(MobileLanguageManager::getValue("LAST_PLAY_TIME_LABEL"_text, {"2026.12.23"}).contains("2026.12.23"));
    EXPECT_EQ(MobileLanguageManager::getValue("CAN_NOT_USE_VERSION"_text).count(u'\n'), 1);
    EXPECT_EQ(MobileLanguageManager::getInstance()->getValueByKey("NO_SUCH_KEY"), "NO_SUCH_KEY");
}

/// Who has the client in English also reads what others write.
TEST(LanguageTest, noLineEndsWithinALongWordOfAnyLanguage)
{
    load(LanguageType::en_US);
    // The middle piece of each case is the word that has to stay whole; the outer pieces put it in
    // the middle of a sentence. These scripts put few or no spaces between words, so spaces alone
    // don't show where a line may end.
    const testing::WordInText cases[] = {
        {u"您被指定发言。要使用"_s, u"摄像头"_s, u"和麦克风参与吗？"_s},
        {u"无法直接连接流媒体"_s, u"服务器"_s, u"，视频可能会延迟。"_s},
        {u"本日はご参加いただき"_s, u"ありがとうございます"_s, u"。"_s},
        {u"ご協力"_s, u"ありがとうございました"_s, u"。"_s},
        {u"どうぞよろしく"_s, u"お願いいたします"_s, u"。"_s},
        {u"次の"_s, u"発表者"_s, u"は山田さんです。"_s},
        {u"その場合は"_s, u"再読み込み"_s, u"をお試しください。"_s},
        {u"可以连接"_s, u"流媒体"_s, u"服务器。"_s},
        {u"無法直接連線"_s, u"串流"_s, u"伺服器，視訊可能會延遲。"_s},
        {u"確定要離開"_s, u"研討會"_s, u"房間嗎？"_s},
        {u"要使用"_s, u"攝影機"_s, u"和麥克風參與嗎？"_s},
        {u"ไม่สามารถส่ง"_s, u"คำตอบ"_s, u"ของคุณ"_s},
        {u"เซิร์ฟเวอร์"_s, u"สตรีมมิง"_s, u"ได้โดยตรง"_s},
        {u"ตรวจสอบ"_s, u"สภาพแวดล้อม"_s, u"เครือข่าย"_s},
        {u"การเชื่อมต่อกับเซิร์ฟเวอร์"_s, u"ขาดหาย"_s, u" กรุณาลองอีกครั้ง"_s},
    };
    for (const auto& each : cases)
        testing::expectWholeWord(each);
}

TEST(LanguageTest, aMissingFileIsReported)
{
    Singletons::clear();
    // Here load() returns because of the ERROR event; if that weren't sent, its wait would fail.
    load("xx_XX");
    EXPECT_FALSE(MobileLanguageManager::getInstance()->isLoaded());
}

TEST(LanguageTest, speaksTheNearestLanguageOfTheDevice)
{
    // Besides exact matches, these cover a bare language, hyphens in place of underscores, the old
    // code "in" for Indonesian, and Chinese told apart by script or region. Anything else, even an
    // empty name, gets English.
    const std::pair<QString, QString> languages[] = {
        {"ja", "ja_JP"},    {"th-TH", "th_TH"},      {"in-ID", "id_ID"},      {"id", "id_ID"},
        {"zh", "zh_CN"},    {"zh-Hans-CN", "zh_CN"}, {"zh-Hant-TW", "zh_TW"}, {"zh-HK", "zh_TW"},
        {"zh-MO", "zh_TW"}, {"de", "en_US"},         {"ko_KR", "en_US"},      {"", "en_US"}};
    for (const auto& [device, locale] : languages)
        EXPECT_EQ(LocaleUtil::getLanguage(device), locale) << qUtf8Printable(device);
    // A language added to ALL but not to LocaleUtil would fall back to English and fail here.
    for (const QString& locale : LanguageType::ALL)
        EXPECT_EQ(LocaleUtil::getLanguage(locale), locale) << "Say in LocaleUtil which devices mean it";
}

/// Of two texts with one key nobody would ever see the second.
TEST(LanguageTest, eachKeyStandsForOneText)
{
    QSet<QString> keys;
    for (const QStringList& line : table()) {
        EXPECT_FALSE(keys.contains(line[0])) << qUtf8Printable(line[0]);
        keys.insert(line[0]);
    }
}

/// Who swaps two columns doesn't see it in languages that they can't read.
TEST(LanguageTest, eachColumnIsWrittenInItsScript)
{
    // For each language, a pattern of letters that its texts must not contain. Japanese shares
    // characters with both kinds of Chinese, so only Thai is ruled out there. The two Chinese
    // columns are told apart by characters that differ between them: 請 may not stand in zh_CN, nor
    // 请 in zh_TW.
    const QHash<QString, QString> foreign = {{"ja_JP", "\\p{Thai}"},
                                             {"en_US", "[^\\p{Latin}\\p{Common}]"},
                                             {"id_ID", "[^\\p{Latin}\\p{Common}]"},
                                             {"th_TH", "[一-龥ぁ-んァ-ヶ]"},
                                             {"zh_CN", "[\\p{Thai}ぁ-ん請會無時發視設關網連錯誤進問語錄線為個開]"},
                                             {"zh_TW", "[\\p{Thai}ぁ-ん请会无时发视设关网连错误进问语录线为个开]"}};
    const auto lines = table();
    // Column 0 holds the keys, so the languages begin at 1.
    for (int column = 1; column < lines[0].size(); ++column) {
        const QString& language = lines[0][column];
        ASSERT_TRUE(foreign.contains(language))
            << "Add above which letters are foreign to " << qUtf8Printable(language);
        const QRegularExpression letters(foreign[language]);
        // The first three rows are passed over; texts are checked from the fourth on.
        for (const QStringList& line : lines.sliced(3))
            EXPECT_FALSE(line[column].contains(letters)) << qUtf8Printable(language + ": " + line.join(u' '));
    }
}

/// Else the user sees empty boxes.
TEST(LanguageTest, aFontHasEachLetter)
{
    const auto lines = table();
    for (int column = 1; column < lines[0].size(); ++column) {
        // The second row names the font family of each column. The font is found through the same
        // fonts::find that the runtime offers, so a family that is replaced by another is judged
        // by its replacement.
        const QFontMetrics font(fonts::find({.family = lines[1][column]}));
        for (const QStringList& line : lines.sliced(3)) {
            // The text is taken apart into whole code points, because a letter outside the basic
            // plane would otherwise be looked up as two surrogates. One missing letter ends the
            // test.
            ASSERT_TRUE(
                std::ranges::all_of(line[column].toUcs4(), [&](uint letter) { return font.inFontUcs4(letter); }))
                << "Add a font for this to src/runtime/text/Fonts.cpp and scripts/packages/running.txt: "
                << qUtf8Printable(line[column]);
        }
    }
}

}  // namespace
}  // namespace aulivo
