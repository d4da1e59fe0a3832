/*
 * Builds the staff's panel and keeps its status texts current while it exists. The parts are
 * created once without places; wrapWithin() supplies the width that the layout needs, and until
 * then adjustPosition() does nothing. After that, the manager's updates replace the status texts,
 * and a changed text height starts a new layout. Each layout ends with CHANGE, so that the owner
 * can place the panel by its new size.
 */
#include "qstaff/QstaffPanel.h"

#include "core/DeviceTypeUtils.h"
#include "qstaff/QstaffLabelButton.h"
#include "qstaff/QstaffManager.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

// In design units
constexpr double margin = 10;
constexpr double gap = 6;
// Gives way to the room available: a narrower room makes the left column narrower too.
constexpr double leastLeftWidth = 280;
// Not used on phones, where the status texts take the width of the left column.
constexpr double statusWidth = 220;

/// Puts parts one below the other.
struct Column {
    double x;
    double y;
    double width;

    void put(Component& part)
    {
        part.setPosition(x, y);
        // Leaves y one gap below the last part, which adjustPosition() takes off again for the
        // panel's height.
        y += part.height() + optimizeSize(gap);
    }
    void spread(const std::vector<std::shared_ptr<Component>>& parts)
    {
        for (const auto& part : parts) {
            // The width is set before put() reads the height, because wrapped text grows taller in
            // a narrower column.
            part->setWidth(width);
            put(*part);
        }
    }
};

}  // namespace

void QstaffPanel::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0x1A1311, 0.85);
    setBackgroundCornerRadius(12);
    _manager = createManager();
    _manager->addEventListener(QstaffDialogManagerEvent::DID_UPDATE, {this, &QstaffPanel::updateStatusLabels});
    _manager->activate();
    _closeButton = createButton(buttonHeight(), buttonHeight(), u"X"_s);
    _closeButton->addEventListener(PointerEvent::click, {this, [this] { dispatchEvent(CLOSE); }});
    addChild(_closeButton);
    createLeftInfo();
    createStatusLabels();
}

void QstaffPanel::destroy()
{
    // Only the updates stop here; the manager itself is destroyed by the component that shows the
    // panel.
    _manager->deactivate();
    removeAllChildren();
    QZContainer::destroy();
}

// Parts

void QstaffPanel::createLeftInfo()
{
    _seminarInfo = createLabel();
    // Read once, when the panel is made; the updates refresh only the status labels.
    _seminarInfo->setText(_manager->seminarInfo());

    const auto copy = createButton(0, buttonHeight(), u"Copy"_s);
    copy->addEventListener(PointerEvent::click, {this, [this] { _manager->requestCopySemInfo(); }});
    addChild(copy);
    const auto rule = addRule();
    const auto caution = createLabel();
    caution->setText(u"!! Do not click other than for debugging. !!"_s);
    caution->setWordWrap(true);

    const auto devInfo = createButton(0, buttonHeight(), u"dev info"_s);
    devInfo->containment = Containment::Contained;
    devInfo->layoutSize = 100;
    devInfo->addEventListener(PointerEvent::click, {this, [this] { _manager->requestCopyAppDebugInfo(); }});
    _devInfoRow = make<QZContainer>();
    _devInfoRow->containment = Containment::Uncontained;
    _devInfoRow->flow = Flow::Horizontal;
    _devInfoRow->setPadding(optimizeSize(gap));
    _devInfoRow->setHeight(buttonHeight());
    _devInfoRow->addChild(devInfo);
    addChild(_devInfoRow);

    // The order here is the order from top to bottom. On phones a last rule parts these from the
    // status texts, which follow in the same column.
    _belowSeminarInfo = {copy, rule, caution, _devInfoRow};
    if (DeviceTypeUtils::isSmartPhone())
        _belowSeminarInfo.push_back(addRule());
}

void QstaffPanel::createStatusLabels()
{
    // Four labels match the four texts of updateStatusLabels() by index. The rules between them go
    // into _status only, which so holds seven parts for the layout.
    for (int i = 0; i < 4; ++i) {
        if (i > 0)
            _status.push_back(addRule());
        const auto label = createLabel();
        label->setWordWrap(true);
        _status.push_back(label);
        _statusLabels.push_back(label);
    }
    // Fills the labels at once instead of at the first tick. No width is known yet, so this causes
    // no layout.
    updateStatusLabels();
}

double QstaffPanel::buttonHeight()
{
    return optimizeSize(34);
}

std::shared_ptr<QstaffLabelButton> QstaffPanel::createButton(double width, double height, const QString& label)
{
    auto button = make<QstaffLabelButton>();
    button->containment = Containment::Uncontained;
    button->setLabel(label);
    button->setSize(width, height);
    return button;
}

std::shared_ptr<QZLabel> QstaffPanel::createLabel()
{
    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = optimizeSize(12);
    format.colour = 0xFFFFFF;
    auto label = parts::addLabel(*this, format);
    label->setEnabled(false);  // touches go to the panel
    return label;
}

std::shared_ptr<Component> QstaffPanel::addRule()
{
    const auto rule = make<QZContainer>();
    rule->containment = Containment::Uncontained;
    rule->setBackground(0xFFFFFF, 0.4);
    // At least 1, so that scaling down cannot make the line vanish.
    rule->setHeight(std::max(1.0, optimizeSize(1)));
    addChild(rule);
    return rule;
}

void QstaffPanel::putBesideDevInfo(const std::vector<std::shared_ptr<Component>>& parts)
{
    int index = 1;  // above the background
    for (const auto& part : parts) {
        part->containment = Containment::Contained;
        // The rising index keeps the given order: three parts take places 1, 2 and 3, ahead of the
        // "dev info" button.
        _devInfoRow->addChildAt(part, index++);
    }
}

// Texts and places

void QstaffPanel::updateStatusLabels()
{
    const QStringList texts = {_manager->presenterInfo(), _manager->speakerInfo(), _manager->sharingInfo(),
                               _manager->movieInfo()};
    bool isOtherHeight = false;
    for (int i = 0; i < texts.size(); ++i) {
        QZLabel& label = *_statusLabels[i];
        // Taken before the text changes. Numbers that change without altering a height cause no
        // new layout and no CHANGE.
        const double height = label.textHeight();
        label.setText(texts[i]);
        isOtherHeight |= label.textHeight() != height;
    }
    if (isOtherHeight)
        adjustPosition();
}

void QstaffPanel::wrapWithin(double width)
{
    _maxWidth = width;
    adjustPosition();
}

void QstaffPanel::adjustPosition()
{
    if (_maxWidth == 0)
        return;
    const bool isOneColumn = DeviceTypeUtils::isSmartPhone();
    const double edge = optimizeSize(margin);
    // Without scaling and with 800 to fill, this is 220 + 20 = 240, which leaves 800 - 20 - 240 =
    // 540 for the left column. At that full width the right column starts at 570 and ends at 790,
    // and the edge completes the 800.
    const double statusRoom = isOneColumn ? 0 : optimizeSize(statusWidth) + 2 * edge;
    const double room = _maxWidth - 2 * edge - statusRoom;
    // Wrapped first, since the label's resulting width helps to decide the column's.
    _seminarInfo->wrapWithin(room);
    const double top = _closeButton->height();
    Column left{edge, top, std::min(room, std::max(_seminarInfo->width(), optimizeSize(leastLeftWidth)))};
    left.put(*_seminarInfo);
    left.spread(_belowSeminarInfo);

    // On phones this copies the filled left column, so the status texts continue at its present y.
    Column right = isOneColumn ? left : Column{left.x + left.width + 2 * edge, top, optimizeSize(statusWidth)};
    right.spread(_status);

    // The taller column sets the height, with its trailing gap replaced by the edge.
    setSize(right.x + right.width + edge, std::max(left.y, right.y) - optimizeSize(gap) + edge);
    _closeButton->setPosition(width() - _closeButton->width(), 0);
    // Sent last, when size and places are final, because a listener may centre the panel by them
    // at once.
    dispatchEvent(CHANGE);
}

}  // namespace aulivo
