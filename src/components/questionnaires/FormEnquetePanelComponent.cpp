/*
 * Builds a scrollable form from the questionnaire's data, with one item per question that holds
 * either a text area or choice buttons. Layout stacks heading, questions and send button, and
 * leaves room for each question's alert. On sending, the answers are written into the questions
 * first, and then the data is asked for errors as a whole. Without errors an event tells the
 * listeners that the reply can go out; otherwise each question shows its own status.
 */
#include "components/questionnaires/FormEnquetePanelComponent.h"

#include "app/MobileLanguageManager.h"
#include "app/SizeUtil.h"
#include "app/parts.h"
#include "business/questionnaires/QuestionChoicesData.h"
#include "business/questionnaires/QuestionTextData.h"
#include "components/questionnaires/FormEnquetePanelComponentEvent.h"
#include "components/questionnaires/FormEnqueteTextArea.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/kit/RadioButton.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using SizeUtil::optimizeSize;
using Question = QuestionData;

namespace {

constexpr QRgb ink = 0x333333;

std::shared_ptr<QZLabel> addText(Node& parent, double size, QRgb colour, const QString& html)
{
    const auto label = parts::addLabel(parent, SizeUtil::plainText(size, colour));
    label->setMultiline(true);
    // The text is read as HTML, which is why line breaks have to be turned into tags first.
    label->setHtmlText(html);
    return label;
}

QString withBreaks(QString text)
{
    // The pair comes first, or its carriage return would be left over in front of the tag. The
    // last two entries are escapes written out as a backslash and a letter.
    for (const auto* lineBreak : {"\r\n", "\n", "\\n", "\\r"})
        text.replace(QString::fromUtf8(lineBreak), u"<br>"_s);
    return text;
}

QString messageOf(Question::Status status)
{
    switch (status) {
    case Question::ERROR_TYPE_OVER_LENGTH: return "FORM_ENQUETE_ANSWER_LIMIT_ERROR"_text;
    case Question::ERROR_TYPE_EMPTY_ANSWER: return "FORM_ENQUETE_ANSWER_EMPTY_ERROR"_text;
    case Question::ERROR_TYPE_INVALID_CHAR: return "HAS_INVALID_CHARACTER"_text;
    default: return {};
    }
}

}  // namespace

void FormEnquetePanelComponent::initialize()
{
    QZContainer::initialize();
    _form = make<QZContainer>();
    _title = addText(*_form, 22, ink, withBreaks(_data->title));
    _abstract = addText(*_form, 18, ink, withBreaks(_data->abstract));
    _box = make<QZContainer>();
    _box->containment = Containment::Uncontained;
    _box->setBackground(0xFFFFFF);
    _box->setBackgroundBorder(1, 0xCCCCCC);
    _box->setBackgroundCornerRadius(8);
    _form->addChild(_box);
    for (const auto& question : _data->questions)
        addQuestion(question);
    _sendButton =
        parts::addButton(*_form, SkinConst::FormEnqueteButtonSkin(), {this, &FormEnquetePanelComponent::send});

    // Made last, so layout can take an existing panel as the sign that all the other parts exist
    // too.
    _panel = parts::addScrollPanel(*this, _form);
}

void FormEnquetePanelComponent::addQuestion(const std::shared_ptr<QuestionData>& question)
{
    const QString required =
        u"<font color=\"#ff0000\"> %1</font>"_s.arg(MobileLanguageManager::getValue("FORM_ENQUETE_REQUIRED"_text));
    // The item is added to the list only at the end of this method, so until then the size of the
    // list is this question's index: the first one is shown as (1) and its radio group is
    // question0.
    Item item = {
        .question = question,
        .number = addText(*_box, 18, ink, u"(%1) "_s.arg(_items.size() + 1)),
        .title = addText(*_box, 18, ink, withBreaks(question->title) + (question->required ? required : u""_s))};

    if (const auto text = std::dynamic_pointer_cast<QuestionTextData>(question)) {
        item.text = make<FormEnqueteTextArea>(text->isMultiline);
        item.text->containment = Containment::Uncontained;
        _box->addChild(item.text);
    } else {
        // A question that isn't a text question has to be a QuestionChoicesData; answerOf relies
        // on the same division.
        const auto choices = std::dynamic_pointer_cast<QuestionChoicesData>(question);
        for (const auto& choice : choices->choices) {
            const auto radio = choices->isMultiple ? nullptr : make<RadioButton>();
            // Radio buttons are kept as check boxes, so that both kinds fit into one list and are
            // read alike.
            const auto button = radio ? std::static_pointer_cast<CheckBox>(radio) : make<CheckBox>();
            if (radio)
                radio->setGroupName(u"question%1"_s.arg(_items.size()));
            // The index in the group name keeps a choice in one question from clearing the choice
            // in another.
            button->setIconRoom({QZMobileUtil::optimizeSize(32), QZMobileUtil::optimizeSize(22)});
            button->containment = Containment::Uncontained;
            button->setSkin(make<SkinBase>(radio ? SkinConst::RadioButtonSkin() : SkinConst::CheckBoxSkin()));
            button->setFormat(SizeUtil::plainText(18, ink));
            button->setLabel(choice.title);
            button->setSelected(choice.isSelected);
            _box->addChild(button);
            // The buttons stay in the order of the question's choices, because answerOf finds the
            // key of a button by its position.
            item.choices.push_back(button);
        }
    }
    // The hidden alert gets a message from the start, so layout already reserves a height for it.
    item.alert = addText(*_box, 18, 0xFF0000, messageOf(Question::ERROR_TYPE_EMPTY_ANSWER));
    item.alert->setVisible(false);
    // The handler remembers an index and not a reference: this item is a local that gets copied
    // into the list, and the list may move its items as it grows. Leaving a field only checks the
    // text, while setData waits for the sending.
    if (item.text)
        item.text->textField()->addEventListener(FocusEvent::focusOut,
                                                 {this, [this, index = _items.size()] {
                                                      const Item& left = _items[index];
                                                      showStatus(left, left.question->validateData(answerOf(left)));
                                                      layout();
                                                  }});
    _items.push_back(item);
}

// The answers

Value FormEnquetePanelComponent::answerOf(const Item& item)
{
    // The form of the result depends on the question: a text gives its string, multiple choice a
    // list that may be empty, and single choice the bare key or -1 if nothing is selected. With
    // the keys 10, 20 and 30 and the second one chosen, that is a list holding 20, or just 20.
    if (item.text)
        return item.text->text();
    const auto& question = static_cast<const QuestionChoicesData&>(*item.question);
    auto keys = Value::list();
    for (std::size_t i = 0; i < item.choices.size(); ++i) {
        if (item.choices[i]->isSelected())
            keys.append(question.choices[i].key);
    }
    if (question.isMultiple)
        return keys;
    return keys.size() == 0 ? Value(-1) : keys[0];
}

void FormEnquetePanelComponent::showStatus(const Item& item, Question::Status status)
{
    const bool isFine = status == Question::ACCEPT_SET_ANSWER;
    if (item.text)
        item.text->changeBgColor(isFine);
    // A fine status has no message. Keeping the old text instead of an empty one preserves the
    // height of the label.
    if (!isFine)
        item.alert->setText(messageOf(status));
    item.alert->setVisible(!isFine);  // it keeps its place, so that the form stands still
}

void FormEnquetePanelComponent::send()
{
    // Every answer has to be stored before the status is asked for, as that covers the whole form.
    for (const Item& item : _items)
        item.question->setData(answerOf(item));
    if (_data->answerStatus().empty()) {
        dispatchEvent(
            make<FormEnquetePanelComponentEvent>(FormEnquetePanelComponentEvent::WILL_SEND_FORM_ENQUETE_REPLY));
        return;
    }
    // Goes through the accepted questions too, so that alerts from an earlier attempt disappear.
    // The new messages can differ in height, hence the layout after it.
    for (const Item& item : _items)
        showStatus(item, item.question->answerStatus());
    layout();
    QZNotify::notify("FORM_ENQUETE_ANSWER_ERROR"_text);
}

void FormEnquetePanelComponent::sendForceAnswer()
{
    // Stores the answers without asking for their status and without dispatching the event that
    // send raises.
    for (const Item& item : _items)
        item.question->setData(answerOf(item), true);
}

// The form from the top down

void FormEnquetePanelComponent::layout()
{
    QZContainer::layout();
    if (!_panel || width() <= 0)
        return;
    _panel->setSize(width(), height());
    const double inset = optimizeSize(20);
    const double inner = width() - 2 * inset;
    double y = optimizeSize(10);
    const auto placeHeading = [&](QZLabel& label, double gap) {
        label.wrapWithin(inner);
        label.setPosition(inset, y);
        y += label.height() + gap;
    };
    placeHeading(*_title, optimizeSize(15));
    placeHeading(*_abstract, optimizeSize(20));
    _box->setPosition(inset, y);

    const double left = optimizeSize(50);
    // Both edges are measured inside the box. If sizes were unscaled, a width of 400 would give an
    // inner width of 360 and a right edge of 340, so 290 for titles and answers.
    const double right = inner - inset;
    double line = inset;
    for (const Item& item : _items) {
        item.number->setPosition(optimizeSize(12), line);
        item.title->wrapWithin(right - left);
        item.title->setPosition(left, line);
        line += item.title->height() + optimizeSize(10);
        if (item.text) {
            // No height is imposed here; the one that counts is read back from the text area
            // below.
            item.text->setSize(right - left, 0);
            item.text->setPosition(left, line);
            line += item.text->height() + optimizeSize(5);
        } else {
            // Moves the line on by itself, through its reference parameter.
            placeChoices(item, left, right, line);
        }
        item.alert->wrapWithin(right - left);
        item.alert->setPosition(left, line);
        line += item.alert->height() + optimizeSize(15);
    }
    _box->setSize(inner, line);
    y += line + inset;
    _sendButton->setPosition((width() - _sendButton->width()) / 2, y);
    // The form takes its full height, even beyond the panel's, so that the panel has something to
    // scroll.
    _form->setSize(width(), y + _sendButton->height() + inset);
    _panel->update();
}

/// They flow like words.
void FormEnquetePanelComponent::placeChoices(const Item& item, double left, double right, double& y) const
{
    const double gap = optimizeSize(15);
    double x = left;
    double rowHeight = 0;
    for (const auto& choice : item.choices) {
        // Wrapping is turned off to measure the label on a single line, since an earlier layout
        // may have left it on.
        choice->textField()->setWordWrap(false);
        const double wanted = choice->iconRoom().width() + choice->textWidth() + 2 * TextField::margin;
        const double widest = std::min(wanted, right - left);
        // With edges at 50 and 340, choices 120 wide and 30 between them, two start at 50 and 200.
        // The third would start at 350 and end beyond the edge, so it opens a new row.
        if (x > left && x + widest > right) {
            x = left;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        choice->textField()->setMultiline(true);
        // Only a choice that is too wide for a whole row gets wrapped.
        choice->textField()->setWordWrap(wanted > widest);
        choice->setSize(widest, std::max(choice->textHeight(), choice->iconRoom().height()));
        choice->setPosition(x, y);
        rowHeight = std::max(rowHeight, choice->height());
        x += widest + optimizeSize(30);
    }
    // The loop adds a row's height only when the next row begins, so the last one is added here.
    // Without choices the position stays as it was.
    if (!item.choices.empty())
        y += rowHeight + optimizeSize(5);
}

}  // namespace aulivo
