#pragma once

#include "app/AulivoContent.h"
#include "components/OnlyPopup.h"

namespace aulivo {

class BarGraphComponent;
class LiveQuickEnqueteAnswerPanelComponent;
class LiveQuickEnqueteDataManager;
class QZScrollPanel;
class SkinnableComponent;

/// The window of the present poll: the question, what the own answer is, the answers and, once the presenter shows
/// them, the results.
class LiveQuickEnquetePopoverViewContent final : public OnlyPopup<LiveQuickEnquetePopoverViewContent, AulivoContent> {
public:
    LiveQuickEnquetePopoverViewContent();

    void layout() override;
    void destroy() override;

protected:
    void createChildrens() override;
    void onClickRightButton() override { close(); }

private:
    void followPoll();
    void showResults();
    void setQuestionInfo();
    void placeBody();

    std::shared_ptr<LiveQuickEnqueteDataManager> _poll;
    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<QZContainer> _body;
    std::shared_ptr<SkinnableComponent> _questionIcon;
    std::shared_ptr<QZLabel> _questionLabel;
    std::shared_ptr<QZLabel> _infoLabel;
    std::shared_ptr<QZLabel> _noAnswersLabel;
    std::shared_ptr<LiveQuickEnqueteAnswerPanelComponent> _answerPanel;
    std::shared_ptr<BarGraphComponent> _barGraph;
};

}  // namespace aulivo
