#include "components/browser/LinkPage.h"

#include <QUrl>

#include "app/Text.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Browser.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void LinkPage::initialize()
{
    WebPage::initialize();
    _address = parts::addLabel(*this, QZMobileUtil::boldText(16, 0x333333, TextFormat::Align::Center));
    _button = make<QZLabelButton>();
    _button->setLabel("WEB_BROWSER_OPEN_OUTSIDE"_text);
    _button->fitLabel();
    _button->addEventListener(PointerEvent::click, {this, [this] { browser::open(_url); }});
    _button->setVisible(false);  // until there is an address
    addChild(_button);
}

void LinkPage::load(const QString& url)
{
    _url = url;
    _address->setText(url);
    _button->setVisible(!url.isEmpty());
    dispatchEvent(TITLE_CHANGE);
    invalidate();
}

QString LinkPage::title() const
{
    return QUrl(_url).host();
}

void LinkPage::draw()
{
    const double gap = optimizeSize(20);
    _address->wrapWithin(width() - 2 * gap);
    const double y = (height() - _address->height() - gap - _button->height()) / 2;
    _address->setPosition((width() - _address->width()) / 2, y);
    _button->setPosition((width() - _button->width()) / 2, y + _address->height() + gap);
}

}  // namespace aulivo
