/*
 * Dresses the window that QZContent builds: adds pictures for the background, the title bar and
 * the line under it, formats the title and puts skins on both buttons. Derived windows change the
 * look by overriding the skin methods, which are asked while the parts are made. The height of the
 * bar is fixed at that time, too; layout() fits the background to the body and the bar and line to
 * its width.
 */
#include "app/AulivoContent.h"

#include "app/parts.h"
#include "core/DeviceTypeUtils.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

// Works on a copy before the base is constructed, so on a phone the base never sees the size that
// the caller asked for.
QZContent::Options onThisDevice(QZContent::Options options)
{
    if (DeviceTypeUtils::isSmartPhone()) {
        options.size = 1;
        options.fixedWidth = options.fixedHeight = -1;
    }
    return options;
}

}  // namespace

AulivoContent::AulivoContent(const Options& options) : QZContent(onThisDevice(options)) {}

SkinClassSet AulivoContent::bgSkinClass() const
{
    return SkinConst::AulivoWindowSkin();
}

SkinClassSet AulivoContent::titleBarSkinClass() const
{
    return SkinConst::WindowTitleBarSkin();
}

SkinClassSet AulivoContent::titleBarLineSkinClass() const
{
    return SkinConst::WindowTitleBarLineSkin();
}

SkinClassSet AulivoContent::rightButtonSkinClass() const
{
    return SkinConst::CancelButtonSkin();
}

SkinClassSet AulivoContent::leftButtonSkinClass() const
{
    return SkinConst::OKButtonSkin();
}

void AulivoContent::createBackgroundChirdrens()
{
    QZContent::createBackgroundChirdrens();
    _bgSkin = parts::addPicture(*bodyBackground, bgSkinClass());
    _titleBarLineSkin = parts::addPicture(*bodyBackground, titleBarLineSkinClass());
    _titleBarSkin = parts::addPicture(*titleBarContent, titleBarSkinClass());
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
    // The content starts lower by the height of the line, which has to be there first:
    // createBackgroundChirdrens() makes it.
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
    // Leaves 1 free at each end: in a width of 300 the line runs from 1 to 299. It never gets
    // thinner than 1, however small the scale.
    _titleBarLineSkin->setSize(width - 2, std::max(1.0, optimizeSize(1)));
    _titleBarLineSkin->setPosition(1, titleBarContent->height());
}

void AulivoContent::destroy()
{
    removeAllChildren();
    QZContent::destroy();
}

}  // namespace aulivo
