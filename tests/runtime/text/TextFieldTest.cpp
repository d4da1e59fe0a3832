/*
 * Drives text fields without a real window: markup goes straight to the parser, while keys,
 * pointer presses and input method events are handed to a stage, which passes them on to the field
 * in focus. The checks look at the text, the focus and the measured sizes, and for the looks at a
 * drawn picture. The editing tests share a fixture whose field has been clicked into before the
 * test begins, so that typing, pasting and undoing can start at once.
 */
#include "runtime/text/TextField.h"

#include <gtest/gtest.h>

#include <QClipboard>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>

#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/platform/Browser.h"
#include "runtime/text/StyledText.h"
#include "support/Usage.h"

namespace aulivo {
namespace {

using AutoSize = TextField::AutoSize;

TEST(StyledText, readsItsTagsAndLeavesTheRest)
{
    // A less-than sign stays as text where no complete tag follows, and so does an entity that is
    // not known. Complete tags vanish, whether or not they mean anything here, and the text
    // between them remains.
    const std::pair<const char*, QString> cases[] = {
        {"a<br>b<br/>c\nd  e", u"a\nb\nc\nd  e"_s},
        {"1 < 2 <3 a<b", u"1 < 2 <3 a<b"_s},
        {"<b>bold</b><img src='http://x'><script>alert(1)</script>", u"boldalert(1)"_s},
        {"&lt;a&gt; &amp;&quot;&#65;&#x42; &nope; &", u"<a> &\"AB &nope; &"_s},
        {"&nbsp;", QString(QChar::Nbsp)},
        {"<font color='#ff0000' size=\"20\">red</font", u"red</font"_s},
    };
    for (const auto& [html, text] : cases)
        EXPECT_EQ(StyledText::fromHtml(html).text, text) << html;

    const StyledText styled =
        StyledText::fromHtml("x<font color='#ff0000' size='20'>a<a href='event:1&amp;2'>b</a>c</font>d");
    ASSERT_EQ(styled.runs.size(), 3U);
    // The text is xabcd and the runs are a, b and c; x and d have no style and so no run. The last
    // one shows that the font comes back when the link within it ends.
    EXPECT_EQ(styled.runs[1].start, 2);
    EXPECT_EQ(styled.runs[1].link, u"event:1&2"_s);
    EXPECT_EQ(styled.runs[2].colour, qRgb(255, 0, 0));
    EXPECT_EQ(styled.runs[2].size, 20);
}

TEST(StyledText, isReadInOneGoHoweverItIsNested)
{
    const QString nested = u"<a/b="_s.repeated(40) + u"&amp;"_s;
    EXPECT_EQ(StyledText::fromHtml(nested).text, u"<a/b="_s.repeated(40) + u'&');

    // Ends of a tag that was never opened, and quotes that run on into the next tag. A reader that
    // searched back through all open tags or ahead to the end each time would need some 50,000 *
    // 50,000 steps.
    const auto neverOpened = [](int size) { return u"<a>"_s.repeated(size) + u"</font>"_s.repeated(size); };
    const auto neverEnded = [](int size) { return u"<a b=c\" d=\""_s.repeated(size); };
    for (const auto& markup : {std::function<QString(int)>(neverOpened), std::function<QString(int)>(neverEnded)})
        testing::expectSteadyWork([&](int size) { (void)StyledText::fromHtml(markup(size)); }, 50'000);
}

TEST(TextField, measuresAtOnce)
{
    const auto field = make<TextField>();
    field->setAutoSize(AutoSize::Left);
    field->setMultiline(true);
    field->setText("one");
    // There is no stage and nothing has been drawn: the sizes must be right as soon as a setter
    // returns.
    const double oneLine = field->textHeight();
    const double width = field->textWidth();
    EXPECT_EQ(field->width(), width + 2 * TextField::margin);
    field->setText("one\ntwo lines");
    EXPECT_GT(field->textWidth(), width);
    EXPECT_EQ(field->textHeight(), 2 * oneLine + field->format().leading);

    TextFormat large = field->format();
    large.size *= 2;
    field->setFormat(large);
    // Two lines at twice the size come to about four times the height of one, so a factor of three
    // leaves room for rounding.
    EXPECT_GT(field->textHeight(), 3 * oneLine);

    field->setWordWrap(true);
    field->setText("many words that need a few lines");
    field->setWidth(60);
    EXPECT_GT(field->lineCount(), 2);
    EXPECT_EQ(field->width(), 60);
    EXPECT_LE(field->textWidth(), 60);
}

TEST(TextField, keepsItsBoxAndCutsTheText)
{
    const auto field = make<TextField>();
    field->setWidth(20);
    field->setHeight(20);
    field->setText("WWWWWWWWWWWW");
    EXPECT_EQ(field->width(), 20);
    EXPECT_GT(field->textWidth(), 20);
    const QImage picture = drawToPicture(*field, {60, 20}, {.ground = Qt::white});
    bool isCut = true;
    // Columns 20 to 59 lie beside the field, where the white ground must still show.
    for (int x = 20; x < 60; ++x)
        isCut = isCut && picture.pixel(x, 10) == qRgb(255, 255, 255);
    EXPECT_TRUE(isCut);
}

TEST(TextField, looksTheSameHoweverOftenItChanges)
{
    const auto field = make<TextField>();
    const auto picture = [&](const QString& text) {
        field->setText(text);
        return drawToPicture(*field, {100, 30}, {.ground = Qt::white});
    };
    const QImage first = picture("10:00");
    (void)picture("10:01");
    // Compares all pixels, so a remnant of the text in between or a shifted letter would show.
    EXPECT_EQ(picture("10:00"), first);
}

class EditableFieldTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        field->setEditable(true);
        field->setWidth(200);
        field->setHeight(30);
        stage->addChild(field);
        field->addEventListener(TextField::change, [this] { ++changes; });
        // Gives the field the focus as a user would; the keys sent later go to the stage and reach
        // the field through it.
        stage->pointerPressed({10, 10});
        stage->pointerReleased({10, 10});
    }

    void type(const QString& text)
    {
        for (const QChar c : text) {
            // Qt's key codes for Latin letters equal the character codes of their capitals;
            // backspace and return have codes of their own.
            const int key = c == u'\b'   ? int(Qt::Key_Backspace)
                            : c == u'\r' ? int(Qt::Key_Return)
                                         : c.toUpper().unicode();
            QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier, QString(c));
            stage->inputGiven(event);
        }
    }

    /// With the control key.
    void press(int key, Qt::KeyboardModifiers more = {})
    {
        QKeyEvent event(QEvent::KeyPress, key, Qt::ControlModifier | more);
        stage->inputGiven(event);
    }

    void paste(const QString& text)
    {
        QGuiApplication::clipboard()->setText(text);
        press(Qt::Key_V);
    }

    std::shared_ptr<Stage> stage = make<Stage>(300, 100);
    std::shared_ptr<TextField> field = make<TextField>();
    int changes = 0;
};

TEST_F(EditableFieldTest, takesWhatIsTyped)
{
    EXPECT_EQ(stage->focus(), field);
    field->setMaxChars(4);
    type("abcdef");
    EXPECT_EQ(field->text(), u"abcd"_s);
    // The last two letters found no room and so are no change; text set by the program, as below,
    // is not told either.
    EXPECT_EQ(changes, 4);
    field->setText("set");
    EXPECT_EQ(changes, 4);
    field->selectAll();
    type("x");
    EXPECT_EQ(field->text(), u"x"_s);
}

TEST_F(EditableFieldTest, staysOneLineWhenAnotherIsPasted)
{
    type("address");
    const double oneLine = field->textHeight();
    const QString copied = u"\n of\na server\r\n"_s;
    paste(copied);
    type("s");
    // Breaks at either end of the copy are dropped and the one inside becomes a space.
    EXPECT_EQ(field->text(), u"address of a servers"_s);
    EXPECT_EQ(field->textHeight(), oneLine);
    press(Qt::Key_A);
    paste(copied);
    EXPECT_EQ(field->text(), u" of a server"_s);
    // Four steps back: the second paste, the typed s, the first paste, and then the seven letters
    // of the first word together.
    for (const QString& before : {u"address of a servers"_s, u"address of a server"_s, u"address"_s, u""_s}) {
        press(Qt::Key_Z);
        EXPECT_EQ(field->text(), before);
    }
}

TEST_F(EditableFieldTest, goesOnWhereWhatWasRedoneEnds)
{
    for (const QString& behind : {u""_s, u"]"_s}) {
        field->setText(behind);
        press(Qt::Key_Left);
        type("ab");
        paste(u"cd"_s);
        // Typing and pasting made one step each, so two presses lead all the way back, and with
        // shift all the way forward again.
        for (const auto again : {Qt::NoModifier, Qt::ShiftModifier, Qt::NoModifier, Qt::ShiftModifier}) {
            press(Qt::Key_Z, again);
            press(Qt::Key_Z, again);
            EXPECT_EQ(field->text(), (again ? u"abcd"_s : u""_s) + behind);
        }
        press(Qt::Key_Z);
        press(Qt::Key_Z);
        press(Qt::Key_Z, Qt::ShiftModifier);
        type("e");
        // One step, ab, was redone, and the caret must stand right behind it; at the end of the
        // text the e would follow the bracket.
        EXPECT_EQ(field->text(), u"abe"_s + behind);
    }
}

/// Selected backwards, as with shift and the left arrow.
TEST_F(EditableFieldTest, goesOnWhereASingleLetterWasReplacedAndThatWasRedone)
{
    for (const QString& next : {u"\b"_s, u"k"_s}) {
        field->setText(u"hello world"_s);
        QKeyEvent back(QEvent::KeyPress, Qt::Key_Left, Qt::ShiftModifier);
        stage->inputGiven(back);
        type(next);
        press(Qt::Key_Z);
        EXPECT_EQ(field->text(), u"hello world"_s);
        press(Qt::Key_Z, Qt::ShiftModifier);
        type(" again");
        // The caret has to stand behind the redone change with nothing selected, or the typed
        // words would go before the k or replace it.
        EXPECT_EQ(field->text(), u"hello worl%1 again"_s.arg(next == u"\b"_s ? u""_s : next));
    }
}

TEST_F(EditableFieldTest, leavesOutWhatIsUnseenInACopyThatHasNoRoomForIt)
{
    field->setMaxChars(4);
    // Nothing is left out while the copy fits: a space and 123 make four. Before 1234 the space
    // has to go, and what is still too long is cut, as 12345 is. Direction marks go before a space
    // does, so the isolated 123 keeps its space.
    const std::pair<QString, QString> copies[] = {
        {u" 123"_s, u" 123"_s},
        {u" 1234"_s, u"1234"_s},
        {u"\n\t1234 \n"_s, u"1234"_s},
        {u"\u300012345"_s, u"1234"_s},
        {u"\u202A12\u202C"_s, u"\u202A12\u202C"_s},
        {u"\u202A1234\u202C"_s, u"1234"_s},
        {u"\uFEFF12\u00AD34\u200B"_s, u"1234"_s},
        {u"\u2068 123\u2069"_s, u" 123"_s},
        {u"\u200E \u20601234 \u200F"_s, u"1234"_s},
        {u"\u0645\u06CC\u200C\u062E\u0648"_s, u"\u0645\u06CC\u200C\u062E"_s},  // a joiner makes another word
    };
    for (const auto& [copy, kept] : copies) {
        paste(copy);
        EXPECT_EQ(field->text(), kept);
        press(Qt::Key_A);  // the next one takes its place
    }
}

TEST_F(EditableFieldTest, keepsWhatFitsOfAPage)
{
    field->setMultiline(true);
    field->setMaxChars(4);
    type("abcdef");
    EXPECT_EQ(field->text(), u"abcd"_s);
    type("\b\bx");
    EXPECT_EQ(field->text(), u"abx"_s);
}

TEST_F(EditableFieldTest, growsWithWhatIsTyped)
{
    field->setMultiline(true);
    field->setAutoSize(AutoSize::Left);
    type("one");
    const double oneLine = field->textHeight();
    EXPECT_EQ(field->width(), field->textWidth() + 2 * TextField::margin);
    type("\rand another");
    EXPECT_EQ(field->width(), field->textWidth() + 2 * TextField::margin);
    EXPECT_EQ(field->textHeight(), 2 * oneLine + field->format().leading);
}

TEST_F(EditableFieldTest, staysEmptyWhenItsRulesChange)
{
    field->setText("old");
    field->selectAll();
    type("\b");
    // The change of rules must start from the text as edited, here none, and not bring back the
    // one last set by the program.
    field->setPassword(true);
    EXPECT_EQ(field->text(), u""_s);
}

TEST_F(EditableFieldTest, takesWhatAnInputMethodConverts)
{
    QInputMethodEvent composing(u"にほん"_s, {});
    EXPECT_TRUE(stage->inputGiven(composing));
    // The unfinished word counts as text already, so the word handed over has to replace it and
    // not follow it.
    EXPECT_EQ(field->text(), u"にほん"_s);
    QInputMethodEvent done;
    done.setCommitString(u"日本"_s);
    EXPECT_TRUE(stage->inputGiven(done));
    EXPECT_EQ(field->text(), u"日本"_s);
}

/// The word is composed by a keyboard on the screen, which knows nothing of the real one.
TEST_F(EditableFieldTest, takesKeysAfterTheWordThatIsComposed)
{
    QInputMethodEvent composing(u"Ann"_s, {});
    stage->inputGiven(composing);
    press(Qt::Key_Shift);
    EXPECT_EQ(field->text(), u"Ann"_s);
    // The keys work on the word as if it had been typed: Ann, An, Ann, Anna. The Ann handed over
    // late is the same word and must neither be added nor undo the keys.
    type("\bna");
    QInputMethodEvent done;
    done.setCommitString(u"Ann"_s);
    stage->inputGiven(done);
    EXPECT_EQ(field->text(), u"Anna"_s);
}

TEST_F(EditableFieldTest, lowersTheKeyboardWithTheFocus)
{
    int lowered = 0;
    stage->addEventListener(FocusEvent::keyboardDeactivate, [&] { ++lowered; });
    stage->pointerPressed({290, 90});
    EXPECT_EQ(stage->focus(), field);  // a press beside it changes nothing
    stage->setFocus(nullptr);
    EXPECT_EQ(lowered, 1);
}

TEST(TextField, leadsToTheNextOneByTheTabKey)
{
    const auto stage = make<Stage>(500, 100);
    std::vector<std::shared_ptr<TextField>> fields;
    for (int i = 0; i < 5; ++i) {
        fields.push_back(make<TextField>());
        // Field 1 cannot be edited, and the window below covers field 2 from 200 to 300, so the
        // first Tab leads from 0 to 3.
        fields[i]->setEditable(i != 1);
        fields[i]->setPosition(i * 100, 0);
        stage->addChild(fields[i]);
    }
    const auto window = make<Node>();
    window->graphics().beginFill(0xFFFFFF);
    window->graphics().drawRect(200, 0, 100, 100);
    stage->addChild(window);

    stage->setFocus(fields[0]);
    // At the last field Tab leads nowhere but is still taken, so that it puts no character into
    // the text.
    const std::pair<Qt::Key, int> steps[] = {
        {Qt::Key_Tab, 3}, {Qt::Key_Tab, 4}, {Qt::Key_Tab, 4}, {Qt::Key_Backtab, 3}, {Qt::Key_Backtab, 0}};
    for (const auto& [key, next] : steps) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, u"\t"_s);
        EXPECT_TRUE(stage->inputGiven(press));
        EXPECT_EQ(stage->focus(), fields[next]);
    }
    for (const auto& field : fields)
        EXPECT_EQ(field->text(), QString());
}

/// Fields of a form in a window that has room for two of them.
TEST(TextField, leadsOnWhereAFormHasToScroll)
{
    const auto stage = make<Stage>(200, 200);
    const auto form = make<Node>();
    std::vector<std::shared_ptr<TextField>> fields;
    for (int i = 0; i < 7; ++i) {
        fields.push_back(make<TextField>());
        fields[i]->setEditable(true);
        fields[i]->setHeight(40);
        fields[i]->setY(i * 50);
        form->addChild(fields[i]);
    }
    // One is unseen and the other takes no pointer, so the Tab key passes over both.
    fields[3]->setVisible(false);
    fields[5]->setPointerEnabled(false);
    const auto pane = make<ScrollPane>();
    pane->setContent(form);
    pane->setSize(200, 100);
    stage->addChild(pane);
    const auto next = make<TextField>();  // below the form
    next->setEditable(true);
    next->setPosition(0, 100);
    stage->addChild(next);

    const auto press = [&](Qt::Key key) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, u"\t"_s);
        EXPECT_TRUE(stage->inputGiven(press));
        const auto focus = stage->focus();
        // Measured on the stage, after any scrolling. The pane is 100 high, so field 6, which
        // reaches from 300 to 340 in the form, needs a scroll of at least 240.
        const double top = focus->toStage({0, 0}).y();
        EXPECT_TRUE(focus == next || (top >= 0 && top + focus->height() <= 100)) << top;
        return focus;
    };
    stage->setFocus(fields[0]);
    for (const auto& field : {fields[1], fields[2], fields[4], fields[6], next})
        EXPECT_EQ(press(Qt::Key_Tab), field);
    for (const auto& field : {fields[6], fields[4], fields[2], fields[1], fields[0]})
        EXPECT_EQ(press(Qt::Key_Backtab), field);

    const auto window = make<Node>();  // over the form
    window->graphics().beginFill(0xFFFFFF);
    window->graphics().drawRect(0, 0, 200, 100);
    stage->addChild(window);
    stage->setFocus(next);
    // The whole pane is covered, so none of its fields can be reached: the focus stays, and the
    // search may not leave the form scrolled.
    EXPECT_EQ(press(Qt::Key_Backtab), next);
    EXPECT_EQ(pane->scrollPosition(), 0);
}

TEST(TextField, followsLinks)
{
    QString opened;
    // Receives the addresses in place of a browser; it refers to a local variable, so it has to be
    // taken off at the end.
    browser::setOpener([&](const QString& address) {
        opened = address;
        return true;
    });
    const auto stage = make<Stage>(300, 100);
    const auto field = make<TextField>();
    field->setAutoSize(AutoSize::Left);
    stage->addChild(field);
    QString heard;
    // Listens at the stage and not at the field; the event's value is what stands behind the
    // "event:" prefix.
    stage->addEventListener(TextField::link, [&](const Event& event) { heard = event.value().toText(); });
    const auto click = [&](const char* html) {
        field->setHtmlText(html);
        stage->pointerPressed({8, 8});
        stage->pointerReleased({8, 8});
    };
    click("<a href='event:reply'>link</a>");
    EXPECT_EQ(heard, u"reply"_s);
    click("<a href='http://example.com/a?b=1'>link</a>");
    EXPECT_EQ(opened, u"http://example.com/a?b=1"_s);
    // Otherwise the address from the click before would pass for this one's.
    opened.clear();
    click("<a href='file:///etc/passwd'>link</a>");
    EXPECT_EQ(opened, u""_s);
    browser::setOpener({});
}

}  // namespace
}  // namespace aulivo
