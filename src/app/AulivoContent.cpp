#include "app/AulivoContent.h"

#include "runtime/kit/PushButton.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

/// A part of the window that is stretched to it.
std::shared_ptr<SkinnableComponent> addPicture(QZContainer& parent, const SkinClassSet& skin)
{
    auto picture = make<SkinnableComponent>();
    picture->containment = Containment::Uncontained;
    picture->setSkin(make<SkinBase>(skin, false));
    parent.addChild(picture);
    return picture;
}

}  // namespace

SkinClassSet AulivoContent::bgSkinClass() const
{
    return SkinConst::data().AulivoWindowSkin();
}

SkinClassSet AulivoContent::titleBarSkinClass() const
{
    return SkinConst::data().WindowTitleBarSkin();
}

SkinClassSet AulivoContent::titleBarLineSkinClass() const
{
    return SkinConst::data().WindowTitleBarLineSkin();
}

SkinClassSet AulivoContent::rightButtonSkinClass() const
{
    return SkinConst::data().CancelButtonSkin();
}

SkinClassSet AulivoContent::leftButtonSkinClass() const
{
    return SkinConst::data().OKButtonSkin();
}

void AulivoContent::createBackgroundChirdrens()
{
    QZContent::createBackgroundChirdrens();
    _bgSkin = addPicture(*bodyBackground, bgSkinClass());
    _titleBarLineSkin = addPicture(*bodyBackground, titleBarLineSkinClass());
    _titleBarSkin = addPicture(*titleBarContent, titleBarSkinClass());
    _titleBarSkin->setHeight(optimizeSize(40));
    titleBarContent->setHeight(_titleBarSkin->height());
}

void AulivoContent::createChildrens()
{
    QZContent::createChildrens();
    titleLabel->setFormat(QZMobileUtil::boldText(24, 0xFFFFFF));
    titleLabel->setFilters({Filter::dropShadow(optimizeSize(2), 90, Qt::black, optimizeSize(5), 1.5)});
    rightButton->setSkin(make<SkinBase>(rightButtonSkinClass()));
    leftButton->setSkin(make<SkinBase>(leftButtonSkinClass()));
}

QPointF AulivoContent::contentOriginalPosition() const
{
    return QZContent::contentOriginalPosition() + QPointF(0, _titleBarLineSkin->height());
}

void AulivoContent::layout()
{
    QZContent::layout();
    if (!_titleBarSkin)
        return;
    const double width = bodyBackground->width();
    _bgSkin->setSize(width, bodyBackground->height());
    _titleBarSkin->setWidth(width);
    _titleBarLineSkin->setSize(width - 2, std::max(1.0, optimizeSize(1)));
    _titleBarLineSkin->setPosition(1, titleBarContent->height());
}

void AulivoContent::destroy()
{
    removeAllChildren();
    QZContent::destroy();
}

}  // namespace aulivo
