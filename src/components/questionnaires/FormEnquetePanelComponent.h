#pragma once

#include "business/questionnaires/FormEnqueteData.h"
#include "ui/QZContainer.h"

namespace aulivo {

class CheckBox;
class FormEnqueteTextArea;
class PushButton;
class QZLabel;
class QZScrollPanel;

/// A questionnaire as a form to fill in. What is wrong with an answer stands below it.
class FormEnquetePanelComponent final : public QZContainer {
public:
    explicit FormEnquetePanelComponent(std::shared_ptr<FormEnqueteData> data) : _data(std::move(data)) {}

    void sendForceAnswer();  ///< keeps all answers as they are
    void layout() override;

protected:
    void initialize() override;

private:
    struct Item {
        std::shared_ptr<QuestionData> question;
        std::shared_ptr<QZLabel> number;
        std::shared_ptr<QZLabel> title;
        std::shared_ptr<FormEnqueteTextArea> text;  ///< or choices
        std::vector<std::shared_ptr<CheckBox>> choices;
        std::shared_ptr<QZLabel> alert;
    };

    void addQuestion(const std::shared_ptr<QuestionData>& question);
    [[nodiscard]] static Value answerOf(const Item& item);
    static void showStatus(const Item& item, QuestionData::Status status);
    void send();

    void placeChoices(const Item& item, double left, double right, double& y) const;

    std::shared_ptr<FormEnqueteData> _data;
    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<QZContainer> _form;
    std::shared_ptr<QZLabel> _title;
    std::shared_ptr<QZLabel> _abstract;
    std::shared_ptr<QZContainer> _box;  // around the questions
    std::vector<Item> _items;
    std::shared_ptr<PushButton> _sendButton;
};

}  // namespace aulivo
