/*
 * Checks where text breaks into lines and how wide the result is, for left and centred alignment.
 * Several tests first measure a piece of text on a practically endless line, then lay out the
 * whole at a width derived from that, so the expected break doesn't depend on the font's exact
 * metrics. Since the layout reports a line count and a width, a break is located by comparing its
 * width with that of the pieces. The last tests bound the work that very long texts may take.
 */
#include "runtime/text/TextLayout.h"

#include <gtest/gtest.h>

#include "runtime/text/Paragraph.h"
#include "support/Usage.h"
#include "support/WordInText.h"

namespace aulivo {
namespace {

// With a width of 1e6 nothing has to wrap, so width() of the result is the natural width of the
// text.
TextLayout laidOut(const QString& text, double width, TextFormat::Align align)
{
    TextLayout layout;
    layout.arrange({text, {}}, {.size = 20, .align = align}, width);
    return layout;
}

TEST(TextLayout, balancesCentredLinesWithoutMoreOfThem)
{
    const QString texts[] = {
        u"退室しますか？"_s,
        u"現在配信されていません"_s,
        u"The seminar has not begun yet. Please wait"_s,
        u"ส่งคำถามไปยังผู้บรรยายของสัมมนานี้"_s,
        u"Short\nand a paragraph that is longer than one line can be"_s,
    };
    for (const QString& text : texts) {
        // Takes the last paragraph, which is the longer one in the text with a line feed; a text
        // without one comes back whole.
        const QString longest = text.section(u'\n', -1);
        const double oneLine = laidOut(longest, 1e6, TextFormat::Align::Left).width();
        const double width = oneLine * 0.9;  // the last word alone would go to the second line
        const TextLayout plain = laidOut(text, width, TextFormat::Align::Left);
        const TextLayout centred = laidOut(text, width, TextFormat::Align::Center);
        EXPECT_EQ(centred.lineCount(), plain.lineCount()) << text.toStdString();
        // A first line filled to the brim would take almost 0.9 of oneLine, while two even lines
        // take about 0.5. The bound of 0.75 leaves room for words that can't be divided evenly.
        EXPECT_LT(centred.width(), oneLine * 0.75) << text.toStdString();
    }
}

TEST(TextLayout, endsJapaneseLinesWithAPhrase)
{
    struct Case {
        QString first;   // phrases, which the line can end with
        QString second;  // has room in the first line, too, but for its end
        QString end;
    };
    const Case cases[] = {
        {u"入力内容を確認して"_s, u"もう"_s, u"一度送信して"_s},
        {u"配信サーバーに"_s, u"接続できませんで"_s, u"した。"_s},
        {u"録画データを"_s, u"読み込めませ"_s, u"んでした。"_s},
        {u"快適に視聴できるか、"_s, u"お"_s, u"使いの環境を"_s},
        {u"接続できません。"_s, u"もういち"_s, u"ど"_s},
    };
    for (const Case& each : cases) {
        const auto widthOf = [](const QString& text) { return laidOut(text, 1e6, TextFormat::Align::Left).width(); };
        // The line has room for first and second together, with 1 to spare for rounding. A layout
        // that just fills it would end with もう in the first case and tear it from 一度.
        const TextLayout layout = laidOut(each.first + each.second + each.end, widthOf(each.first + each.second) + 1,
                                          TextFormat::Align::Left);
        EXPECT_EQ(layout.lineCount(), 2) << each.first.toStdString();
        // Only a break right after first gives this width: the wider of first alone and second
        // joined with end.
        EXPECT_NEAR(layout.width(), std::max(widthOf(each.first), widthOf(each.second + each.end)), 1)
            << each.first.toStdString();
    }
}

TEST(Paragraph, breaksNoWordThatFitsTheLine)
{
    // Each case is one sentence in three pieces: what precedes the word, the word that must stay
    // whole, and what follows, which may be empty.
    const testing::WordInText cases[] = {
        {u"満足度は昨年より"_s, u"3.5点"_s, u"上がりました。"_s},
        {u"参加費は"_s, u"1,500円"_s, u"です。"_s},
        {u"セミナーは明日"_s, u"10:30に"_s, u"始まります。"_s},
        {u"今日のお昼は"_s, u"らーめん"_s, u"を食べました。"_s},
        {u"会社名と部署名"_s, u"(必須)"_s, u""_s},
        {u"もう一度お試し"_s, u"ください"_s, u"。"_s},
        {u"入力内容を確認して"_s, u"もう一度"_s, u"送信してください。"_s},
        {u"次回の"_s, u"セミナー"_s, u"案内希望"_s},
        {u"第3回　"_s, u"みんなの"_s, u"セミナー"_s},
        {u"このセミナーは現在"_s, u"公開"_s, u"されていません。"_s},
        {u"パスワードが"_s, u"正しく"_s, u"ありません。"_s},
        {u"无法获取系统"_s, u"信息"_s, u"。"_s},
        {u"播放稳定。如有中断，可"_s, u"关闭"_s, u"视频接收以改善。"_s},
        {u"如有中断，可关闭视频"_s, u"接收"_s, u"以改善。"_s},
        {u"投票 No.1 : "_s, u"您的"_s, u"答案是 2"_s},
        {u"ログイン"_s, u"できませんでした"_s, u"。"_s},
        {u"คุณออกจากสัมมนา"_s, u"เนื่องจาก"_s, u"เข้าร่วมจากอุปกรณ์อื่น"_s},
    };
    for (const auto& each : cases)
        testing::expectWholeWord(each);
}

/// It has no other letters that tell where words end.
TEST(Paragraph, fillsLinesOfChinese)
{
    const TextFormat format{.size = 20};
    const double width = Paragraph({u"无法连接到流媒体"_s, {}, format, {}}).width() + 1;
    // The width holds the first 8 of 16 characters, so two lines are enough only if the first one
    // is filled to its end.
    const Paragraph paragraph({u"无法连接到流媒体服务器并重新连接"_s, {}, format, width});
    EXPECT_EQ(paragraph.lines().lineCount(), 2);
}

TEST(TextLayout, breaksNoPhraseForTheSakeOfBalance)
{
    const QString phrase = u"セミナールームから"_s;
    const double width = laidOut(phrase, 1e6, TextFormat::Align::Center).width();
    // The phrase has 9 characters and the rest 7, so even lines of 8 would fit but cut the phrase.
    // The layout has to stay as wide as the phrase instead.
    const TextLayout layout = laidOut(phrase + u"退室しますか？"_s, width * 1.2, TextFormat::Align::Center);
    EXPECT_EQ(layout.lineCount(), 2);
    EXPECT_NEAR(layout.width(), width, 1);
}

TEST(TextLayout, breaksNoWordForTheSakeOfBalance)
{
    const double word = laidOut(u"Unbelievable"_s, 1e6, TextFormat::Align::Left).width();
    // The line holds the long word but not "so" after it. Evening out the two lines would mean
    // cutting the word, which would make the layout narrower than the word.
    const TextLayout centred = laidOut(u"Unbelievable so"_s, word * 1.05, TextFormat::Align::Center);
    EXPECT_EQ(centred.lineCount(), 2);
    EXPECT_GE(centred.width(), word - 1);
}

TEST(TextLayout, takesLongWordsInAStride)
{
    for (const QString& text : {u"%1"_s, u"Hello %1 all"_s}) {
        for (const auto align : {TextFormat::Align::Left, TextFormat::Align::Center}) {
            const auto arrange = [&](int letters) {
                const TextLayout layout = laidOut(text.arg(QString(letters, u'w')), 300, align);
                // Sixty letters in a line of 300 would leave 5 for each, less than a w of size 20
                // needs, so there must be more lines than letters / 60.
                EXPECT_GT(layout.lineCount(), letters / 60);
                EXPECT_LE(layout.width(), 300);
            };
            testing::expectSteadyWork(arrange, 300'000);
        }
    }
}

TEST(TextLayout, takesALongTextWithoutAnyBlankInAStride)
{
    const auto workFor = [](const QString& sentence) {
        return testing::workOf([&] { (void)laidOut(sentence.repeated(20'000), 300, TextFormat::Align::Left); });
    };
    const QString withBlanks = u"如有中断可关闭视频接收以改善播放 "_s;
    workFor(withBlanks);  // the first one also loads the dictionary, and takes the memory
    // The yardstick has a blank after every 16 characters. Without them, the 20'000 copies form a
    // single run of 320'000 characters, which may take less than three times the work.
    const double workWithBlanks = workFor(withBlanks);
    EXPECT_LT(workFor(u"如有中断可关闭视频接收以改善播放"_s), 3 * workWithBlanks);
}

TEST(TextLayout, paysForNewLinesOnly)
{
    const TextFormat format{.size = 14};
    // Every eighth x becomes a blank, which gives 250'000 words of seven letters in a single
    // paragraph.
    StyledText text{QString(2'000'000, u'x').replace(u"xxxxxxxx"_s, u"xxxxxxx "_s), {}};
    TextLayout layout;
    const double first = testing::workOf([&] { layout.arrange(text, format, 300); });
    const int lines = layout.lineCount();
    text.text += u"\nNew"_s;
    // The same layout object is arranged again with the old text as a prefix. It stays below a
    // quarter of the first work only if it reuses the lines it already has.
    EXPECT_LT(testing::workOf([&] { layout.arrange(text, format, 300); }), first / 4);
    EXPECT_EQ(layout.lineCount(), lines + 1);
}

}  // namespace
}  // namespace aulivo
