#include "screens/ContentsListCellRenderer.h"

#include "app/MobileLanguageManager.h"
#include "app/localData/OndemandData.h"
#include "app/parts.h"
#include "core/DateUtils.h"
#include "core/Utils.h"
#include "runtime/input/PointerEvent.h"
#include "screens/ContentsListClickEvent.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

void ContentsListCellRenderer::initialize()
{
    CellRenderer::initialize();
    _icon = parts::addPicture(*this, SkinConst::DocumentIconSkin());
    _title = parts::addLabel(*this, boldText(17, 0x3B5998));
    _title->setMultiline(false);
    _title->setAutoSize(TextField::AutoSize::None);
    _title->addEventListener(PointerEvent::click, {this, [this] { report(false); }});
    _duration = parts::addLabel(*this, boldText(14, 0x444444));
    _lastPlayDate = parts::addLabel(*this, boldText(14, 0x444444));
    _viewingButton = parts::addButton(*this, SkinConst::ViewingButtonSkin(), {this, [this] { report(true); }});
}

std::shared_ptr<LocalContentData> ContentsListCellRenderer::content() const
{
    return data().toObject<LocalContentData>();
}

void ContentsListCellRenderer::report(bool isDetailSkip)
{
    if (const auto row = content())
        dispatchEvent(make<ContentsListClickEvent>(ContentsListClickEvent::CLICK, row, isDetailSkip, true));
}

void ContentsListCellRenderer::draw()
{
    const auto row = content();
    for (int i = 0; i < childCount(); ++i)
        childAt(i)->setVisible(row != nullptr);
    graphics().clear();
    if (!row)
        return;
    drawGround();
    showContent(*row);
}

void ContentsListCellRenderer::drawGround()
{
    const auto fill = [this](QRgb colour, double y, double height) {
        graphics().beginFill(colour);
        graphics().drawRect(0, y, width(), height);
        graphics().endFill();
    };
    fill(0xEDEDED, 0, height());
    fill(0xC4C4C4, height() - 2, 1);
    fill(0xFFFFFF, height() - 1, 1);
}

void ContentsListCellRenderer::showContent(const LocalContentData& content)
{
    const auto* recording = dynamic_cast<const localData::OndemandData*>(&content);
    _icon->setSkin(make<SkinBase>(recording ? SkinConst::OndemandIconSkin() : SkinConst::DocumentIconSkin()));
    _title->setText(content.title);
    _duration->setText(recording ? Utils::convertSecNumberToTimeString(recording->totalDurationSecond) : u"-"_s);
    const QString lastDay = content.lastPlayDate ? DateUtils::format(*content.lastPlayDate, u"{0}.{1}.{2}"_s) : u"-"_s;
    _lastPlayDate->setText(MobileLanguageManager::getValue(Text::LAST_PLAY_TIME_LABEL, {lastDay}));

    const double margin = optimizeSize(15);
    const double titleHeight = optimizeSize(35);
    _icon->setPosition(margin, (titleHeight - _icon->height()) / 2 + optimizeSize(3));
    _title->setPosition(_icon->x() + _icon->width() + optimizeSize(5), optimizeSize(3));
    _title->setSize(width() - _icon->width() - _viewingButton->width() - optimizeSize(40), titleHeight);
    _duration->setPosition(margin, titleHeight);
    _lastPlayDate->setPosition(optimizeSize(120), titleHeight);
    _viewingButton->setPosition(width() - _viewingButton->width() - margin, (height() - _viewingButton->height()) / 2);
}

}  // namespace aulivo
