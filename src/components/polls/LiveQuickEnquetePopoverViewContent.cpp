/*
 * Builds the poll window once, then keeps it in step with the poll's data manager. News about the
 * own answer or the receiving state rewrites only the texts, while news about the results or their
 * publication refills the graph as well. Both paths end in placeBody, because changed texts and
 * visibility change the heights of the stack inside the scroll panel.
 */
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"

#include "app/MobileLanguageManager.h"
#include "app/parts.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "components/polls/BarGraphComponent.h"
#include "components/polls/LiveQuickEnqueteAnswerPanelComponent.h"
#include "foundation/users/MyUserData.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

/// The numbers first, then YES, then NO.
int orderOf(const QString& answer)
{
    // YES and NO take the two highest values, so numbers come before them and sort by value, not
    // as text: 2, 10, YES, NO.
    constexpr int last = std::numeric_limits<int>::max();
    if (answer == u"NO")
        return last;
    return answer == u"YES" ? last - 1 : answer.toInt();
}

}  // namespace

LiveQuickEnquetePopoverViewContent::LiveQuickEnquetePopoverViewContent()
    : OnlyPopup({.fixedWidth = optimizeSize(500), .fixedHeight = optimizeSize(350), .rightButtonVisible = true})
{
}

void LiveQuickEnquetePopoverViewContent::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle("QUICK_ENQUETE_TITLE"_text);
    _poll = LiveQuickEnqueteDataManager::getInstance();

    _body = make<QZContainer>();
    _questionIcon = parts::addPicture(*_body, SkinConst::IconEnqueteQuestionSkin());
    constexpr auto middle = TextFormat::Align::Center;
    _questionLabel = parts::addLabel(*_body, QZMobileUtil::boldText(18));
    _infoLabel = parts::addLabel(*_body, QZMobileUtil::boldText(14, 0x444444, middle));
    _noAnswersLabel =
        parts::addLabel(*_body, QZMobileUtil::boldText(14, 0x444444, middle), "QUICK_ENQUETE_NO_REPLYED_ANSWER"_text);
    // The set of buttons is read from the poll only here. A poll with other buttons therefore
    // needs a new window, which PollGuide opens.
    _answerPanel = make<LiveQuickEnqueteAnswerPanelComponent>(_poll->questionLength(), _poll->useYesNo());
    _barGraph = make<BarGraphComponent>();
    _barGraph->setShowPointValue(MyUserData::getInstance()->asHost());
    for (const std::shared_ptr<QZContainer>& part :
         std::initializer_list<std::shared_ptr<QZContainer>>{_answerPanel, _barGraph}) {
        part->containment = Containment::Uncontained;
        _body->addChild(part);
    }
    _panel = parts::addScrollPanel(*this, _body, palette::white);
    followPoll();
}

void LiveQuickEnquetePopoverViewContent::followPoll()
{
    using Poll = QuickEnqueteDataManagerEvent;
    _poll->addEventListener({Poll::DID_UPDATE_QUICK_ENQUETE_MY_ANSWER, Poll::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING},
                            {this, [this] {
                                 setQuestionInfo();
                                 placeBody();
                             }});
    _poll->follow({Poll::DID_UPDATE_QUICK_ENQUETE_GRAPH_DATA, Poll::DID_UPDATE_OPEN_QUICK_ENQUETE_STATUS}, this,
                  &LiveQuickEnquetePopoverViewContent::showResults);
}

void LiveQuickEnquetePopoverViewContent::destroy()
{
    _answerPanel->destroy();
    _barGraph->destroy();
    AulivoContent::destroy();
}

void LiveQuickEnquetePopoverViewContent::showResults()
{
    BarGraphComponent::Source results;
    // Without graph data the results stay empty, and setSource then clears the bars of an earlier
    // state.
    if (const auto graph = _poll->graphData())
        results = graph->source;
    // The graph draws in the order it is given, so sorting has to come before setSource.
    std::ranges::sort(results, {}, [](const auto& bar) { return orderOf(bar.answer); });
    _barGraph->setSource(results);
    // Once the poll is public, exactly one of the graph and the notice below is visible; before
    // that, neither is.
    _barGraph->setVisible(_poll->isPublic() && !results.empty());
    _noAnswersLabel->setVisible(_poll->isPublic() && results.empty());
    setQuestionInfo();
    placeBody();
}

void LiveQuickEnquetePopoverViewContent::setQuestionInfo()
{
    const auto info = [&](Text text, const QStringList& more = {}) {
        _infoLabel->setText(MobileLanguageManager::getValue(text, QStringList{QString::number(_poll->index())} + more));
    };
    // The order of the cases matters: a poll that no longer receives says so even if there is an
    // own answer. The index is the first parameter of each text, so poll 3 answered with YES
    // passes "3" and "YES". At index 0 the label keeps its text.
    if (_poll->index() > 0 && !_poll->isReceiving())
        info("QUICK_ENQUETE_UNRECEIVING_ANSWER"_text);
    else if (_poll->index() > 0 && _poll->myAnswer().isEmpty())
        info("QUICK_ENQUETE_RECEIVING_ANSWER"_text);
    else if (_poll->index() > 0)
        info("QUICK_ENQUETE_SEND_ANSWER"_text, {_poll->myAnswer()});
    _questionLabel->setText(_poll->question());
}

void LiveQuickEnquetePopoverViewContent::layout()
{
    AulivoContent::layout();
    placeBody();
}

void LiveQuickEnquetePopoverViewContent::placeBody()
{
    // Layout can ask for this before the panel has been made or the window has a width.
    if (!_panel || width() <= 0)
        return;
    const double margin = optimizeSize(10);
    const QPointF top = contentOriginalPosition();
    const double bottom = bodyBackground->y() + bodyBackground->height();
    const double bodyWidth = bodyBackground->width() - 2 * margin;
    _panel->setPosition(top.x() + margin, top.y() + margin);
    _panel->setSize(bodyWidth, bottom - _panel->y() - 0.4 * margin);

    // Wrapping comes before the heights are read, since it decides how many lines the question
    // takes. Icon and question share the first row, and the taller one sets where the next part
    // begins.
    _questionLabel->wrapWithin(bodyWidth - _questionIcon->width() - margin);
    _questionLabel->setPosition(_questionIcon->width() + margin, 0);
    double y = std::max(_questionIcon->height(), _questionLabel->height()) + margin;
    const auto placeNext = [&](Component& part) {
        part.setPosition((bodyWidth - part.width()) / 2, y);
        y += part.height() + margin;
    };
    _infoLabel->wrapWithin(bodyWidth);
    placeNext(*_infoLabel);
    // Only the width is imposed. The answer panel works out its height from its rows in its own
    // layout, as the graph does below.
    _answerPanel->setSize(bodyWidth, _answerPanel->height());
    placeNext(*_answerPanel);
    // Hidden parts are skipped, so they leave no gap in the stack.
    if (_noAnswersLabel->isVisible())
        placeNext(*_noAnswersLabel);
    if (_barGraph->isVisible()) {
        _barGraph->setSize(bodyWidth, _barGraph->height());
        placeNext(*_barGraph);
    }
    // The body gets the full height of the stack, which may exceed the panel's, and the panel is
    // updated only after that.
    _body->setSize(bodyWidth, y);
    _panel->update();
}

}  // namespace aulivo
