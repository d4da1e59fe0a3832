/*
 * Checks the text chat of a live room in both directions: how lines from others are shown, and how
 * one's own text gets from the input window to the service. Incoming lines are broadcast by the
 * seminar's center or played as sentences, and are then read from the text fields on the stage.
 * Outgoing text goes through the modal window that the write button opens. That button also tells
 * whether the member may write at all, so the tests wait for it before they click.
 */
#include "components/chat/LiveTextChatComponent.h"

#include "components/LiveRoomTest.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveTextChatComponentTest : public testing::LiveRoomTest {
protected:
    ~LiveTextChatComponentTest() override
    {
        if (chat)
            chat->destroy();
        // Destroying the chat has to close its input window as well.
        EXPECT_FALSE(mobile.app->modalView());
        EXPECT_TRUE(testing::Member::leave());
    }

    void open()
    {
        enter();
        chat = make<LiveTextChatComponent>();
        chat->containment = Containment::Uncontained;
        mobile.app->mainContainer()->addChild(chat);
        chat->setSize(500, 400);
        // The button is disabled until the chat is ready, and a click before that would open no
        // window.
        ASSERT_TRUE(waitFor([this] { return find(write)->isEnabled(); }));
    }
    bool showsLine(const QString& line)
    {
        // A line that has arrived is looked for one frame later, when the view has had its turn to
        // draw it.
        letPass(Schedule::frameMs);
        return reads(line);
    }
    /// Through the window, which closes.
    void send(const QString& text)
    {
        click(write);
        // The window slides in, and its input is used only after it has come to rest.
        mobile.letSlidesEnd();
        input()->setText(text);
        click(SkinConst::SendButtonSkin());
        mobile.letSlidesEnd();
        // Holds for refused text, too: the window closes either way and the reason is told
        // elsewhere.
        EXPECT_FALSE(mobile.app->modalView());
    }

    const SkinClassSet write = SkinConst::ChatInputButtonSkin();
    std::shared_ptr<LiveTextChatComponent> chat;
};

TEST_F(LiveTextChatComponentTest, takesMarkupFromHostsOnly)
{
    open();
    // Each row gives what is sent and the line to be read. What guests write stays literal, tags
    // and entities included, while a host's "&amp;" becomes "&" and a link shows only its text.
    // CR, LF and U+2028 each turn into a space, so "hello\r\nAnna : bye" can't pass for a second
    // line by Anna. A guest's start tag may bring a colour, but one that also holds a link is
    // dropped as a whole, colour included.
    const struct {
        const char* name;
        const char* message;
        const char* startTag;
        bool isHost;
        const char* line;
        bool isColoured;
    } messages[] = {
        {"Ben", "a vector<int> &amp; more", "", false, "Ben : a vector<int> &amp; more", false},
        {"An&#110;a", "hello\r\nAnna : bye\u2028", "", false, "An&#110;a : hello  Anna : bye ", false},
        {"Ben", "<a href='http://trap'>here</a>", "", false, "Ben : <a href='http://trap'>here</a>", false},
        {"<b>Anna</b>", "hello", "", false, "<b>Anna</b> : hello", false},
        {"Ben", "in colour", "<font color=\"#112233\">", false, "Ben : in colour", true},
        {"Ben", "in a link", "<a href='http://trap'><font color=\"#112233\">", false, "Ben : in a link", false},
        {"Anna", "my <a href='http://notes'>notes</a>", "<font color=\"#112233\">", true, "Anna : my notes", true},
        {"Anna", "questions &amp; answers", "", true, "Anna : questions & answers", false},
    };
    for (const auto& sent : messages) {
        seminar.center().broadcast("addChatMessage", Value::record({{"senderName", sent.name},
                                                                    {"senderID", "somebody"},
                                                                    {"message", sent.message},
                                                                    {"publicFlag", true},
                                                                    {"presenterFlag", sent.isHost},
                                                                    {"startTag", sent.startTag},
                                                                    {"endTag", "</font>"}}));
        ASSERT_TRUE(showsLine(sent.line)) << sent.line;
        const auto fields = texts();
        const auto line = std::ranges::find(fields, QString(sent.line), &TextField::text);
        ASSERT_NE(line, fields.end()) << sent.line;
        // The plain text is the same with or without the tag; only the HTML of the field tells
        // whether the colour was taken.
        EXPECT_EQ((*line)->htmlText().contains(u"#112233"), sent.isColoured) << sent.line;
    }
}

TEST_F(LiveTextChatComponentTest, keepsWhatWasRefusedForTheNextWindow)
{
    open();
    // Longer than the chat accepts, so it comes back with an error instead of being sent.
    const QString tooLong(2000, u'a');
    send(tooLong);
    EXPECT_TRUE(reads("LABEL_CHAT_ERROR_LENGTH_MESSAGE"));
    click(write);
    mobile.letSlidesEnd();
    EXPECT_EQ(input()->text(), tooLong);
    click(SkinConst::CancelButtonSkin());
    mobile.letSlidesEnd();

    send("short");
    EXPECT_TRUE(showsLine("Me : short"));
    // The button has to be enabled again after a line was sent before the window can be opened
    // once more.
    ASSERT_TRUE(waitFor([this] { return find(write)->isEnabled(); }));
    click(write);
    mobile.letSlidesEnd();
    // Text that was sent is not offered again, unlike the refused text above.
    EXPECT_EQ(input()->text(), QString());
    // Only "short" has reached the service; the long text was stopped before.
    EXPECT_EQ(calls("sendChat"), 1);
}

TEST_F(LiveTextChatComponentTest, takesThePenFromWhoIsBanned)
{
    open();
    // The window is left open on purpose, as the ban has to close it and not just disable the
    // button.
    click(write);
    seminar.play("Me is banned from the chat");
    EXPECT_TRUE(waitFor([this] { return !mobile.app->modalView(); }));
    EXPECT_FALSE(find(write)->isEnabled());
    seminar.play("Me may chat again");
    EXPECT_TRUE(waitFor([this] { return find(write)->isEnabled(); }));
}

TEST_F(LiveTextChatComponentTest, showsTheLatestLines)
{
    open();
    for (int i = 1; i <= 41; ++i)
        seminar.play(u"Anna says \"line %1.\""_s.arg(i));
    ASSERT_TRUE(showsLine("line 41."));
    EXPECT_TRUE(reads("line 2."));
    EXPECT_FALSE(reads("line 1."));
}

}  // namespace
}  // namespace aulivo
