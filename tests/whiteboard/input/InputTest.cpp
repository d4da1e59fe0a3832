/*
 * Drives the input layer with a pointer on a stage and checks two separate ways out of it. Local
 * events go through the status manager and are drawn on the board at once, while requests for the
 * others are gathered and sent at intervals or when an action ends. The chosen tool decides what a
 * press, a move and a release mean. Most tests therefore pick a tool with `use`, move the pointer,
 * let time pass and compare the requests, which `take` empties.
 */
#include <gtest/gtest.h>

#include "data/whiteboard/DragData.h"
#include "runtime/display/Stage.h"
#include "runtime/encoding/Json.h"
#include "runtime/text/TextField.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardLocalToolEvent.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/ITextToolInput.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/input/PresentationWhiteboardViewPortEvent.h"

namespace aulivo {
namespace {

using testing::letPass;

using Status = WhiteboardStatusManager;

/// A frame around the field in which texts are typed.
class TextFrame final : public ITextToolInput {
public:
    void addTextField(const std::shared_ptr<TextField>& field) override { addChild(_field = field); }
    // Takes the field out of the frame, though `_field` goes on holding it until another one is
    // added.
    void removeTextField() override { removeChild(_field.get()); }
    [[nodiscard]] QPointF textFieldPoint() const override { return position() + QPointF(3, 30); }
    // The layer puts the frame this much above the click, so that the field inside it and not the
    // frame's top comes to lie there.
    [[nodiscard]] double heightMargin() const override { return 30; }
    [[nodiscard]] std::shared_ptr<Node> cancelButton() const override { return _cancel; }

protected:
    void initialize() override
    {
        // The button covers the frame's top left 20 by 20 pixels, which is where the test for
        // frames clicks to cancel.
        _cancel->graphics().beginFill(0);
        _cancel->graphics().drawRect(0, 0, 20, 20);
        addChild(_cancel);
    }

private:
    std::shared_ptr<Node> _cancel = make<Node>();
    std::shared_ptr<TextField> _field;
};

/// The layer over a board on a stage, and that board, which hears of what is drawn as board models do.
class InputTest : public ::testing::Test {
protected:
    InputTest()
    {
        // This number comes back as the uid in the requests the tests compare.
        status->id = 7;
        stage->addChild(board);
        // Added after the board, so it lies above it and gets the pointer first.
        stage->addChild(layer);
        requests.listenTo<PresentationWhiteboardViewPortEvent>(
            *layer, {PresentationWhiteboardViewPortEvent::REQUEST},
            [](const auto& request) { return request.methodName() + u' ' + json::write(request.arg()); });
        // Closes the local way: what the layer reports is replayed on the board by the same
        // manager that draws the records of others. Pointers need their own call, and everything
        // else goes through `restore`.
        status->addEventListener(WhiteboardLocalToolEvent::CHANGE, [this](const WhiteboardLocalToolEvent& event) {
            if (const auto pointer = std::dynamic_pointer_cast<PointerDrawData>(event.value()))
                tools->movePointer(*pointer);
            else
                tools->restore(*event.value());
        });
    }
    void use(int tool)
    {
        // Moves the pointer beside the board, which ends at x 524, before the tool changes, so
        // that no tool starts with the pointer already over it. What the change itself sends is
        // dropped below.
        stage->pointerMoved({600, 10});
        status->setToolMode(tool);
        requests.clear();
    }
    void click(QPointF place)
    {
        stage->pointerPressed(place);
        stage->pointerReleased(place);
    }
    [[nodiscard]] QColor at(int x, int y) const { return drawToPicture(*board, {524, 393}).pixelColor(x, y); }
    [[nodiscard]] QStringList methods()
    {
        // Keeps the part before the first space of each request, for tests in which the order
        // counts and the data doesn't.
        QStringList names;
        for (const QString& request : requests.take())
            names += request.section(u' ', 0, 0);
        return names;
    }

    std::shared_ptr<Stage> stage = make<Stage>(1000, 1000);
    std::shared_ptr<Status> status = Status::getInstance();
    std::shared_ptr<WhiteboardViewport> board = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> tools = make<RemoteWhitebordToolManager>(board);
    std::shared_ptr<PresentationWhiteboardViewPort> layer = make<PresentationWhiteboardViewPort>();
    testing::Heard requests;
};

TEST_F(InputTest, drawsLinesAtOnceAndSendsThemNowAndThen)
{
    use(Status::TOOL_MODE_FELT);
    status->setPenToolColor(0xFF0000);
    stage->pointerPressed({10, 10.12345});
    // The style holds the weight 2, the colour 0xFF0000 as a decimal number and the felt pen's
    // alpha of 0.5 as 50. Places are rounded to three decimals, so 10.12345 goes out as 10.123.
    EXPECT_EQ(requests.take(), QStringList(uR"(addInitPoint {"uid":7,"data":[[2,16711680,50],[10,10.123]]})"_s));
    stage->pointerMoved({100, 10});
    // The felt pen is half transparent, so the pixel is a mixture and can't be compared with pure
    // red.
    EXPECT_NE(at(50, 10), QColor(Qt::white));
    letPass(199);
    EXPECT_TRUE(requests.isEmpty());
    letPass(1);
    EXPECT_EQ(requests.take(), QStringList(uR"(addPoint {"uid":7,"data":[[100,10]]})"_s));
    letPass(1000);
    EXPECT_TRUE(requests.isEmpty()) << "the pointer rests";
    stage->pointerReleased({100, 10});
    // The release sends what is still waiting before it closes the line, even when that is
    // nothing, hence the empty list in front of fixDraw.
    EXPECT_EQ(requests.take(),
              QStringList({uR"(addPoint {"uid":7,"data":[]})"_s, uR"(fixDraw {"uid":7,"data":[100,10]})"_s}));

    // A line ends at the edge and goes on where the pointer comes back, if it is still held
    stage->pointerPressed({500, 10});
    stage->pointerMoved({600, 10});
    // The pointer is still pressed as it comes back, so a second line begins here. The same way
    // out and back after the release below starts none.
    stage->pointerMoved({500, 50});
    stage->pointerReleased({500, 60});
    stage->pointerMoved({600, 10});
    stage->pointerMoved({500, 50});
    EXPECT_EQ(methods(), QStringList({u"addInitPoint"_s, u"addPoint"_s, u"fixDraw"_s, u"addInitPoint"_s, u"addPoint"_s,
                                      u"fixDraw"_s}));
    // So does another tool
    stage->pointerPressed({500, 60});
    status->setToolMode(Status::TOOL_MODE_SHAPE);
    EXPECT_EQ(methods(), QStringList({u"addInitPoint"_s, u"addPoint"_s, u"fixDraw"_s}));
}

TEST_F(InputTest, drawsTheSmallestStroke)
{
    use(Status::TOOL_MODE_PEN);
    stage->pointerPressed({10, 10});
    stage->pointerMoved({11, 10});
    stage->pointerReleased({12, 10});
    // Moves of a single unit are not thinned out, and the place of the release belongs to the
    // line. Both points go out together, as no interval has ended yet.
    EXPECT_TRUE(requests.take().contains(uR"(addPoint {"uid":7,"data":[[11,10],[12,10]]})"_s));
}

TEST_F(InputTest, sendsLessOftenToALargeAudience)
{
    // The interval is static and so outlives this test. It has to be set back to 200 at the end,
    // because the other tests count on that.
    PresentationWhiteboardViewPort::CUSTOM_TOOL_SEND_DURATION = 600;
    use(Status::TOOL_MODE_PEN);
    stage->pointerPressed({10, 10});
    stage->pointerMoved({20, 20});
    requests.clear();
    letPass(599);
    EXPECT_TRUE(requests.isEmpty());
    letPass(1);
    EXPECT_EQ(methods(), QStringList(u"addPoint"_s));
    PresentationWhiteboardViewPort::CUSTOM_TOOL_SEND_DURATION = 200;
}

TEST_F(InputTest, showsThePointerUntilItLeavesOrIsPutAway)
{
    use(Status::TOOL_MODE_FINGER);
    layer->changeScale(200);
    stage->pointerMoved({100, 50});
    EXPECT_EQ(at(100, 50), QColor(Qt::black));
    letPass(200);
    stage->pointerMoved({600, 50});
    stage->pointerMoved({200, 50});
    status->setToolMode(Status::TOOL_MODE_NONE);
    // Places go out in board units, untouched by the zoom of 200. The place (200, 50) is missing
    // because no interval ends before the tool is put away; the far corner of the board is sent
    // instead, and then the pointer is hidden.
    EXPECT_EQ(
        requests,
        QStringList({uR"(sendMouseShow {"uid":7,"data":true})"_s, uR"(sendMousePoint {"uid":7,"data":[100,50]})"_s,
                     uR"(sendMouseShow {"uid":7,"data":false})"_s, uR"(sendMouseShow {"uid":7,"data":true})"_s,
                     uR"(sendMousePoint {"uid":7,"data":[524,393]})"_s, uR"(sendMouseShow {"uid":7,"data":false})"_s}));
    use(Status::TOOL_MODE_FINGER);
    stage->pointerMoved({100, 50});
    status->setToolMode(Status::TOOL_MODE_DRAG);
    EXPECT_EQ(methods(), QStringList({u"sendMouseShow"_s, u"sendMouseShow"_s})) << "another tool ends it, too";
    // No timer may go on sending places once the tool has changed.
    letPass(1000);
    EXPECT_TRUE(requests.isEmpty());
}

TEST_F(InputTest, movesAZoomedPageWithinTheBoard)
{
    layer->setMouseIcon(Status::TOOL_MODE_DRAG, make<Node>());
    use(Status::TOOL_MODE_DRAG);
    layer->changeScale(200);
    EXPECT_EQ(layer->getViewPosition(), QPointF(-262, -196.5)) << "the middle stays";
    std::optional<QPointF> shown;
    // Reads each value as DragData without checking the cast, so from here on the test may use no
    // tool that reports something else.
    status->addEventListener(WhiteboardLocalToolEvent::CHANGE, [&](const WhiteboardLocalToolEvent& event) {
        shown = std::dynamic_pointer_cast<DragData>(event.value())->point;
    });
    stage->pointerPressed({100, 100});
    stage->pointerMoved({110, 80});
    // The pointer went 10 right and 20 up, which is added to the place at the press: -262 + 10 and
    // -196.5 - 20.
    EXPECT_EQ(shown, QPointF(-252, -216.5)) << "the page stays under the finger";
    EXPECT_EQ(layer->getViewPosition(), shown);
    letPass(250);
    EXPECT_EQ(requests.take(), QStringList(u"setDragPoint [-252,-216.5]"_s));
    stage->pointerMoved({500, 390});
    stage->pointerReleased({500, 390});
    // The way of 400 and 290 from the press would lead to (138, 93.5) and uncover the board's left
    // and top edge, so the page stops at 0.
    EXPECT_EQ(requests.take(), QStringList(u"setDragPoint [0,0]"_s)) << "no further than to its edge";
    EXPECT_EQ(shown, QPointF(0, 0));

    layer->changeScale(100);
    stage->pointerPressed({100, 100});
    stage->pointerReleased({50, 50});
    // At 100 percent the page is just as large as the board and leaves no room to drag.
    EXPECT_EQ(shown, QPointF(0, 0));
}

/// As when a swipe over the glass turns out to be the system's, or a palm.
TEST_F(InputTest, putsThePageBackWhenTheFingerIsTakenAway)
{
    layer->setMouseIcon(Status::TOOL_MODE_DRAG, make<Node>());
    use(Status::TOOL_MODE_DRAG);
    layer->changeScale(200);
    const QPointF before = layer->getViewPosition();
    std::optional<QPointF> shown;
    status->addEventListener(WhiteboardLocalToolEvent::CHANGE, [&](const WhiteboardLocalToolEvent& event) {
        shown = std::dynamic_pointer_cast<DragData>(event.value())->point;
    });
    for (const QPointF end : {QPointF(200, 80), QPointF(600, 80)}) {  // the last lies beside the board
        stage->pointerPressed({100, 100});
        stage->pointerMoved({150, 80});
        EXPECT_NE(shown, before);
        stage->pointerMoved(end);
        stage->pointerTaken();
        // The page goes back to where it was at the press, not to the last place sent, and this
        // holds even if the pointer has left the board by then.
        EXPECT_EQ(shown, before);
        EXPECT_EQ(layer->getViewPosition(), before);
        EXPECT_EQ(requests.take().last(), u"setDragPoint [-262,-196.5]"_s) << "the others see the same";
    }

    stage->pointerPressed({100, 100});
    stage->pointerMoved({150, 80});
    // Clearing during a drag sets the view to the origin and must also make the layer forget the
    // place at the press. Otherwise the taken pointer would put the old page's place on the new
    // page.
    layer->clear();  // another page has come
    stage->pointerTaken();
    EXPECT_EQ(layer->getViewPosition(), QPointF());
}

TEST_F(InputTest, drawsShapesFromCornerToCorner)
{
    use(Status::TOOL_MODE_SHAPE);
    status->setShapeMode(ShapeDrawData::FILL_RECT);
    status->setShapeToolColor(0x0000FF);
    stage->pointerPressed({100, 100});
    stage->pointerReleased({100, 100});
    EXPECT_TRUE(requests.isEmpty()) << "a click is no shape";
    stage->pointerPressed({100, 100});
    // Leaving the board gives up the shape. Unlike a line, it is not finished at the edge, so the
    // release outside sends nothing.
    stage->pointerMoved({600, 100});
    stage->pointerReleased({600, 100});
    EXPECT_TRUE(requests.isEmpty()) << "it was dropped at the edge";

    layer->setWidth(1048);  // as large as the room for it allows
    layer->setHeight(786);
    stage->pointerPressed({200, 200});
    stage->pointerReleased({100, 60});
    // On a layer twice as large, (200, 200) and (100, 60) become (100, 100) and (50, 30). The
    // sizes of -50 and -70 keep their sign, as the shape starts at the corner pressed first.
    EXPECT_EQ(requests, QStringList(uR"(setMaterial {"type":1,"color":255,"xPos":100,"yPos":100,"width":-50,)"
                                    uR"("height":-70,"id":""})"_s));
    EXPECT_EQ(at(60, 40), QColor(Qt::blue));
}

TEST_F(InputTest, putsTextsWhereTheyWereTyped)
{
    use(Status::TOOL_MODE_TEXT);
    status->setTextToolColor(0xFF0000);
    status->setTextToolSize(6);
    const auto typed = [&] {
        // The open field is found through the focus, so it has to take the focus as soon as it
        // opens.
        const auto field = std::dynamic_pointer_cast<TextField>(stage->focus());
        EXPECT_TRUE(field) << "no field has opened";
        field->setText(u"█"_s);
        return stage->picture();
    };
    click({100, 100});
    const QImage before = typed();
    click({105, 105});
    EXPECT_TRUE(requests.isEmpty()) << "who clicks into the text goes on typing";
    click({400, 300});
    // An assertion that ends the test, since `first` below needs a request to read.
    ASSERT_EQ(requests.size(), 1);
    EXPECT_TRUE(requests.first().startsWith(uR"(setText {"uid":7,"text":"█","xPos":110,"yPos":110,"size":9,)"_s));
    EXPECT_EQ(stage->picture().pixelColor(120, 130), QColor(Qt::red));
    // The same pixel is red during the typing and afterwards, so the text doesn't jump when it
    // passes from the field to the board.
    EXPECT_EQ(before.pixelColor(120, 130), QColor(Qt::red));

    requests.clear();
    click({200, 100});
    typed();
    // Losing the focus ends the typing just as a click beside the field does, and the text is
    // sent. A change of tool further down throws it away.
    stage->setFocus(nullptr);
    EXPECT_EQ(methods(), QStringList(u"setText"_s)) << "typing is over";
    click({200, 200});
    typed();
    status->setToolMode(Status::TOOL_MODE_PEN);
    EXPECT_TRUE(requests.isEmpty()) << "another tool drops it";
}

TEST_F(InputTest, letsAFrameSurroundTheTyping)
{
    const auto frame = make<TextFrame>();
    layer->setTextInputView(frame);
    use(Status::TOOL_MODE_TEXT);
    click({100, 100});
    EXPECT_TRUE(frame->isVisible());
    // The click at y 100 less the frame's height margin of 30 gives 70, while x is taken as it is.
    EXPECT_EQ(frame->position(), QPointF(100, 70));
    click({110, 80});  // its cancel button
    EXPECT_FALSE(frame->isVisible());
    EXPECT_TRUE(requests.isEmpty());
    click({100, 100});
    click({300, 300});
    EXPECT_FALSE(frame->isVisible());
    // A click beside the frame closes it and sends the text, though nothing was typed here. The
    // cancel button before closed it without a request.
    EXPECT_EQ(methods(), QStringList(u"setText"_s));
}

}  // namespace
}  // namespace aulivo
