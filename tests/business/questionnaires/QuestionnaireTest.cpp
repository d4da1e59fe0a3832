/*
 * Checks questionnaires from their XML to the answer that the service receives. The first test
 * parses a form and puts answers to its questions directly. The other lets the presenter start the
 * form by its id, hands the parsed data from the on-air model to a model that submits it, and
 * looks at the reply caught by the played gateway. Both use the same form, so the ids and limits
 * in it matter to both.
 */
#include "business/questionnaires/FormEnqueteData.h"
#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "business/questionnaires/LiveFormEnqueteSubmitAnswerErrorEvent.h"
#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"
#include "foundation/PlayedSeminarTest.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::waitFor;
using Told = FormEnqueteModelEvent;

// Two H1 titles make up one title, and the inner FORM names the submit button. The question with
// the mode "song" is skipped, so three of the four remain: positions 0, 1 and 2 have the ids 1, 3
// and 4.
constexpr auto form =
    uR"(
<FORM>
  <H1 TITLE="A few "/><H1 TITLE="questions"/><H2 TITLE="They help us"/><FORM TITLE="Send"/>
  <QUESTION MODE="TEXT" REQUIRED="TRUE" TITLE="Your town" ID="1"><CHOICE MIN="1" MAX="5"/></QUESTION>
  <QUESTION MODE="song" TITLE="never seen" ID="2"/>
  <QUESTION MODE="RADIOBUTTON" REQUIRED="TRUE" TITLE="How was it?" ID="3">
    <CHOICE TITLE="Good" VALUE="10" DEFAULT="TRUE"/><CHOICE TITLE="Bad" VALUE="20"/></QUESTION>
  <QUESTION MODE="CHECKBOX" REQUIRED="true" TITLE="What else?" ID="4"><CHOICE TITLE="Tea" VALUE="1"/></QUESTION>
</FORM>)";

TEST(FormEnqueteDataTest, judgesAnswers)
{
    const auto data = FormEnqueteData::parse(QString::fromUtf16(form));
    ASSERT_TRUE(data);
    EXPECT_EQ(data->title, u"A few questions"_s);
    EXPECT_EQ(data->submitButtonLabel, u"Send"_s);
    ASSERT_EQ(data->questions.size(), 3);
    using Status = QuestionData::Status;
    EXPECT_EQ(data->answerStatus(), std::vector{Status::ERROR_TYPE_EMPTY_ANSWER}) << "nothing answered yet";

    struct Case {
        int question;
        Value answer;
        Status status;
    };
    // The cases run in order on the same data, and the last one for each question is accepted,
    // which is why no status remains afterwards. The text question has MAX 5, which lets through
    // ten Latin letters but neither eleven nor six kanji, so a kanji weighs as much as two
    // letters. The emoji is refused as a character, not for its length. For the radio buttons, -1
    // means that nothing is chosen.
    const Case cases[] = {
        {0, "", Status::ERROR_TYPE_EMPTY_ANSWER},
        {0, "elevenchars", Status::ERROR_TYPE_OVER_LENGTH},
        {0, u"京都京都京都"_s, Status::ERROR_TYPE_OVER_LENGTH},
        {0, u"a\U0001F600"_s, Status::ERROR_TYPE_INVALID_CHAR},
        {0, "tencharsok", Status::ACCEPT_SET_ANSWER},
        {1, -1, Status::ERROR_TYPE_EMPTY_ANSWER},
        {1, 20, Status::ACCEPT_SET_ANSWER},
        {2, Value::list(), Status::ACCEPT_SET_ANSWER},
    };
    for (const Case& c : cases)
        EXPECT_EQ(data->questions[c.question]->setData(c.answer), c.status) << c.answer.toText().toStdString();
    EXPECT_TRUE(data->answerStatus().empty());
    EXPECT_EQ(data->questions[0]->answerData().toText(), u"tencharsok"_s);
    // The same empty text was refused in the first case; the second argument skips that judgement.
    // It stands after the check of the answer because it replaces it.
    EXPECT_EQ(data->questions[0]->setData("", true), Status::ACCEPT_SET_ANSWER) << "by force";

    // QUESTION is never closed, so this isn't well-formed XML and there is no form at all.
    EXPECT_FALSE(FormEnqueteData::parse("<FORM><QUESTION></FORM>"));
}

class QuestionnaireTest : public testing::PlayedSeminarTest {
protected:
    // The form has to be in the settings before a test joins. The gateway method keeps the second
    // argument, which carries the answers, and reports success.
    QuestionnaireTest()
    {
        seminar.settings().set("researchXML",
                               Value::list({Value::record({{"id", 12}, {"xml", QString::fromUtf16(form)}})}));
        seminar.server().web().setMethod("FlashGateway.submitResearchReply", [this](const auto& arguments) {
            reply = arguments.at(1);
            return Value(true);
        });
    }

    Value reply;
};

TEST_F(QuestionnaireTest, isStartedAndStoppedByThePresenterAndSent)
{
    ASSERT_TRUE(joins());
    const auto onAir = LiveOnAirFormEnqueteModel::getInstance();
    Heard heard(*onAir, {Told::DID_UPDATE_START_FORM_ENQUETE, Told::DID_UPDATE_STOP_FORM_ENQUETE});
    seminar.center().broadcast("noticeStartResearch", "7");
    // The unknown number goes out first, so once 12 has started, 7 has already been passed over
    // without an event. The id is a number in the settings and text in the broadcast, and they
    // still match.
    seminar.center().broadcast("noticeStartResearch", "12");
    ASSERT_TRUE(waitFor([&] { return heard.size() == 1; })) << "nobody knows number 7";
    EXPECT_EQ(onAir->currentId(), 12);

    const auto model = make<LiveFormEnqueteModel>(FormEnqueteModel::Type::During);
    Heard sent(*model, {Told::DID_ERROR_ANSWER_DATA, Told::WILL_SUBMIT_DATA, Told::DID_COMPLETE_SUBMIT_DATA,
                        Told::DID_ERROR_SUBMIT_DATA});
    model->setFormEnqueteData(onAir->getInitializeEnqueteStatus(), onAir->currentId());
    const QString gateway = seminar.gateway().address() + u"/amf/live"_s;
    // Nothing is answered yet, so the model stops at the check: there is just the error, without
    // WILL_SUBMIT_DATA, and no request goes out.
    model->sendAnswer(gateway);
    EXPECT_EQ(sent.take(), QStringList(Told::DID_ERROR_ANSWER_DATA));
    const auto data = model->currentData();
    // The control character is dropped on the way to the service, while the line break is kept.
    data->questions[0]->setData(u"a\u0001b\nc"_s);
    data->questions[1]->setData(20);
    model->sendAnswer(gateway);
    // The model stops receiving as soon as it sends, before the service has answered.
    EXPECT_FALSE(model->isReceiving());
    EXPECT_TRUE(waitFor([&] { return sent.contains(Told::DID_COMPLETE_SUBMIT_DATA); }));
    // Answers are filed under the ID from the XML and not under the position: questions[1] arrives
    // as "3".
    EXPECT_EQ(reply["data"]["answer"]["1"].toText(), u"ab\nc"_s);
    EXPECT_EQ(reply["data"]["answer"]["3"].toInt32(), 20);
    EXPECT_FALSE(reply["data"]["answer"].has("4")) << "no answer was given";

    seminar.center().broadcast("noticeStopResearch", "12");
    // This list was never emptied, so the two events are the start of form 12 and its stop.
    EXPECT_TRUE(waitFor([&] { return heard.size() == 2; }));
    EXPECT_FALSE(onAir->isReceiving());
    EXPECT_TRUE(testing::Member::leave());
}

}  // namespace
}  // namespace aulivo
