#include <gtest/gtest.h>

#include <QFile>
#include <QRegularExpression>

#include "app/LanguageType.h"
#include "app/LocaleUtil.h"
#include "app/MobileLanguageManager.h"
#include "runtime/object/Singletons.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

void load(const QString& locale)
{
    bool isOver = false;
    const auto texts = MobileLanguageManager::getInstance();
    texts->addEventListener(LanguageManager::COMPLETE, [&] { isOver = true; });
    texts->addEventListener(LanguageManager::ERROR, [&] { isOver = true; });
    texts->loadLanguage(QStringLiteral("assets/language_%1.xml").arg(locale));
    EXPECT_TRUE(testing::waitFor([&] { return isOver; }));
}

TEST(LanguageTest, everyLanguageHasItsTextsAndItsFont)
{
    const std::pair<QString, QString> languages[] = {{LanguageType::ja_JP, "はい"}, {LanguageType::en_US, "YES"},
                                                     {LanguageType::zh_CN, "是"},   {LanguageType::zh_TW, "是"},
                                                     {LanguageType::th_TH, "ใช่"},   {LanguageType::id_ID, "YA"}};
    for (const auto& [locale, yes] : languages) {
        Singletons::clear();
        load(locale);
        EXPECT_EQ(MobileLanguageManager::getValue("LABEL_YES"_text).toUpper(), yes) << qUtf8Printable(locale);
        EXPECT_FALSE(MobileLanguageManager::getInstance()->defaultFontFamily().isEmpty());
    }
}

TEST(LanguageTest, fillsInArgumentsAndBreaksLines)
{
    Singletons::clear();
    EXPECT_EQ(MobileLanguageManager::getValue("LABEL_YES"_text), "LABEL_YES");
    load(LanguageType::en_US);
    EXPECT_TRUE(MobileLanguageManager::getValue("LAST_PLAY_TIME_LABEL"_text, {"2026.12.23"}).contains("2026.12.23"));
    EXPECT_EQ(MobileLanguageManager::getValue("CAN_NOT_USE_VERSION"_text).count(u'\n'), 1);
    EXPECT_EQ(MobileLanguageManager::getInstance()->getValueByKey("NO_SUCH_KEY"), "NO_SUCH_KEY");
}

TEST(LanguageTest, aMissingFileIsReported)
{
    Singletons::clear();
    load("xx_XX");
    EXPECT_FALSE(MobileLanguageManager::getInstance()->isLoaded());
}

TEST(LanguageTest, speaksTheNearestLanguageOfTheDevice)
{
    const std::pair<QString, QString> languages[] = {
        {"ja", "ja_JP"},    {"th-TH", "th_TH"},      {"in-ID", "id_ID"},      {"id", "id_ID"},
        {"zh", "zh_CN"},    {"zh-Hans-CN", "zh_CN"}, {"zh-Hant-TW", "zh_TW"}, {"zh-HK", "zh_TW"},
        {"zh-MO", "zh_TW"}, {"de", "en_US"},         {"ko_KR", "en_US"},      {"", "en_US"}};
    for (const auto& [device, locale] : languages)
        EXPECT_EQ(LocaleUtil::getLanguage(device), locale) << qUtf8Printable(device);
}

QStringList table()
{
    QFile file(AULIVO_TEXTS);
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    return QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts);
}

/// Of two texts with one key nobody would ever see the second.
TEST(LanguageTest, eachKeyStandsForOneText)
{
    QSet<QString> keys;
    for (const QString& line : table()) {
        const QString key = line.section(u'\t', 0, 0);
        EXPECT_FALSE(keys.contains(key)) << qUtf8Printable(key);
        keys.insert(key);
    }
}

/// Who swaps two columns doesn't see it in languages that they can't read.
TEST(LanguageTest, eachColumnIsWrittenInItsScript)
{
    const QHash<QString, QString> foreign = {{"ja_JP", "\\p{Thai}"},
                                             {"en_US", "[^\\p{Latin}\\p{Common}]"},
                                             {"id_ID", "[^\\p{Latin}\\p{Common}]"},
                                             {"th_TH", "[一-龥ぁ-んァ-ヶ]"},
                                             {"zh_CN", "[\\p{Thai}ぁ-ん請會無時發視設關網連錯誤進問語錄線為個開]"},
                                             {"zh_TW", "[\\p{Thai}ぁ-ん请会无时发视设关网连错误进问语录线为个开]"}};
    const QStringList lines = table();
    const QStringList languages = lines[0].split(u'\t');
    for (const QString& line : lines.sliced(3)) {
        const QStringList texts = line.split(u'\t');
        for (int column = 1; column < texts.size(); ++column) {
            const QRegularExpression letters(foreign.value(languages[column], "."));
            EXPECT_FALSE(texts[column].contains(letters)) << qUtf8Printable(languages[column] + ": " + line);
        }
    }
}

}  // namespace
}  // namespace aulivo
