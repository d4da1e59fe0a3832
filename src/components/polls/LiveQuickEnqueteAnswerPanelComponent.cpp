/*
 * Shows the possible answers as buttons, at most one of them selected, and passes a tap on to the
 * panel model. When the model objects to a changed answer, the panel holds that answer back,
 * disables the buttons and puts a spinner on the chosen one. The held answer goes out when the
 * timer fires or the poll's receiving state changes, whichever comes first. A new poll index drops
 * both the held answer and the selection.
 */
#include "components/polls/LiveQuickEnqueteAnswerPanelComponent.h"

#include <map>

#include "app/parts.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/polls/LiveQuickEnquetePanelModel.h"
#include "business/polls/QuickEnquetePanelModelEvent.h"
#include "runtime/kit/CheckBox.h"
#include "skins/SkinBase.h"

namespace aulivo {
namespace {

constexpr std::size_t MAX_BUTTON_LENGTH_IN_ROW = 9;
constexpr double BLOCK_OPERATION_DURATION = 5000;

/// For numbers that the skins don't know: the picture of the first one, with another caption.
SkinClassSet skinOfHighNumber(const QString& number)
{
    static std::map<QString, std::pair<QByteArray, SkinPicture>> pictures;  // buttons refer to them
    auto& [caption, picture] = pictures[number];
    // The picture is given a pointer to these bytes, so they are kept beside it in the map, whose
    // entries stay where they are when others are added.
    caption = number.toLatin1();
    picture = SkinPicture::find(u"Questionnaire01Button");
    picture.caption = caption.constData();
    const QString& locale = SkinConst::data().locale();  // some languages have a font of their own
    const SkinImage up(picture, PictureLook::Up, locale);
    const SkinImage disabled(picture, PictureLook::Disabled, locale);
    const SkinImage chosen(picture, PictureLook::Selected, locale);
    return {up, chosen, chosen, disabled, chosen, chosen, chosen, chosen};
}

}  // namespace

LiveQuickEnqueteAnswerPanelComponent::LiveQuickEnqueteAnswerPanelComponent(std::uint32_t buttonCount, bool useYesNo)
    : _buttonCount(buttonCount), _useYesNo(useYesNo)
{
}

void LiveQuickEnqueteAnswerPanelComponent::initialize()
{
    using Poll = QuickEnqueteDataManagerEvent;
    QZContainer::initialize();
    _model = LiveQuickEnquetePanelModel::getInstance();
    _poll = LiveQuickEnqueteDataManager::getInstance();
    _model->addEventListener(QuickEnquetePanelModelEvent::DID_ERROR_VALIDATION_CHANGE_ANSWER,
                             {this, &LiveQuickEnqueteAnswerPanelComponent::holdBack});
    _poll->addEventListener(Poll::DID_UPDATE_QUICK_ENQUETE_INDEX, {this, [this] {
                                                                       _heldBack.clear();  // it was for the last poll
                                                                       select({});
                                                                       endWaiting();
                                                                   }});
    // This also keeps the buttons in step with the receiving state: with nothing held back,
    // sendHeldBack only ends the waiting, and that ends in enableButtons.
    _poll->addEventListener(Poll::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING,
                            {this, &LiveQuickEnqueteAnswerPanelComponent::sendHeldBack});
    for (const QString& answer : getButtonCaptions())
        addButton(answer);
    enableButtons();
    // Has to follow the making of the buttons, since select marks only those that exist.
    select(_poll->myAnswer());
}

QStringList LiveQuickEnqueteAnswerPanelComponent::getButtonCaptions() const
{
    QStringList captions;
    for (std::uint32_t number = 1; number <= _buttonCount; ++number)
        captions += QString::number(number);
    return _useYesNo ? captions + QStringList{u"YES"_s, u"NO"_s} : captions;
}

void LiveQuickEnqueteAnswerPanelComponent::addButton(const QString& answer)
{
    // Numbers are padded to two places, so 3 looks for Questionnaire03ButtonSkin, while YES stays
    // as it is.
    const auto skin = SkinConst::data().find(u"Questionnaire%1ButtonSkin"_s.arg(answer, 2, QChar(u'0')));
    const auto button = make<CheckBox>();
    button->containment = Containment::Uncontained;
    button->setSkin(make<SkinBase>(skin ? *skin : skinOfHighNumber(answer)));
    button->addEventListener(CheckBox::change, {this, [this, answer] { choose(answer); }});
    addChild(button);
    // Remembers the largest natural size. Layout scales from this, because setSize overwrites the
    // size of the buttons themselves.
    _face = _face.expandedTo({button->width(), button->height()});
    _buttons.emplace_back(answer, button);
}

void LiveQuickEnqueteAnswerPanelComponent::choose(const QString& answer)
{
    // Selecting comes first, as holdBack finds the spinner's place by the selected answer. It also
    // sets the chosen button back to selected when that one is tapped again.
    select(answer);
    _model->sendAnswer(answer);
}

void LiveQuickEnqueteAnswerPanelComponent::select(const QString& answer)
{
    _selected = answer;
    for (const auto& [caption, button] : _buttons)
        button->setSelected(caption == answer);
}

void LiveQuickEnqueteAnswerPanelComponent::enableButtons()
{
    // A running timer doubles as the sign that an answer is held back.
    for (const auto& [caption, button] : _buttons)
        button->setEnabled(_poll->isReceiving() && !_wait);
}

// A changed answer

void LiveQuickEnqueteAnswerPanelComponent::holdBack(QuickEnquetePanelModelEvent& event)
{
    // Removes the timer and spinner of an earlier wait, so a second objection starts the time anew
    // and leaves one spinner.
    endWaiting();
    _heldBack = event.value().toText();
    _wait = make<Timer>(BLOCK_OPERATION_DURATION, 1);
    _wait->addEventListener(Timer::timer, {this, &LiveQuickEnqueteAnswerPanelComponent::sendHeldBack});
    _wait->start();
    _spinner = parts::addPicture(*this, SkinConst::SpinnerSkin());
    placeSpinner();
    enableButtons();
}

void LiveQuickEnqueteAnswerPanelComponent::endWaiting()
{
    _wait.reset();
    if (const auto spinner = std::exchange(_spinner, nullptr))
        removeChild(spinner.get());
    enableButtons();
}

void LiveQuickEnqueteAnswerPanelComponent::sendHeldBack()
{
    endWaiting();
    // Emptied before sending, so that the other trigger finds nothing to send again, and an answer
    // that is held back anew during sendAnswer isn't wiped afterwards.
    const QString answer = std::exchange(_heldBack, {});
    if (answer.isEmpty())
        return;
    LiveQuickEnquetePanelModel::clearAnswerData();
    _model->sendAnswer(answer);
}

// The rows

void LiveQuickEnqueteAnswerPanelComponent::layout()
{
    QZContainer::layout();
    if (_buttons.empty())
        return;
    const std::size_t rows = _buttons.size() > MAX_BUTTON_LENGTH_IN_ROW ? 2 : 1;
    // Rounded up, so the first row takes the odd button: 11 buttons make rows of 6 and 5.
    const std::size_t perRow = (_buttons.size() + rows - 1) / rows;
    // Buttons shrink to fit but don't grow: 6 of width 60 need 360, so at a width of 300 each
    // becomes 50 wide and its height shrinks alike.
    const QSizeF size = _face * std::min(1.0, width() / (_face.width() * static_cast<double>(perRow)));

    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        const std::size_t row = i / perRow;
        const std::size_t inThisRow = row == 0 ? std::min(perRow, _buttons.size()) : _buttons.size() - perRow;
        // Each row is centred by its own count; in that example the 5 lower buttons start at 25.
        const double left = (width() - size.width() * static_cast<double>(inThisRow)) / 2;
        _buttons[i].second->setSize(size.width(), size.height());
        _buttons[i].second->setPosition(left + size.width() * static_cast<double>(i % perRow),
                                        size.height() * static_cast<double>(row));
    }
    takeSize(width(), size.height() * static_cast<double>(rows));
    placeSpinner();
}

void LiveQuickEnqueteAnswerPanelComponent::placeSpinner()
{
    const auto chosen = std::ranges::find(_buttons, _selected, [](const auto& button) { return button.first; });
    if (!_spinner || chosen == _buttons.end())
        return;
    const auto& button = *chosen->second;
    // A square as high as the button, centred on it: on a button of 50 by 40 it starts 5 from the
    // left.
    const double side = button.height();
    _spinner->setSize(side, side);
    _spinner->setPosition(button.x() + (button.width() - side) / 2, button.y());
}

}  // namespace aulivo
