/*
 * Shows an address and a button that opens it in the system's browser. load() keeps what
 * browser::webAddress() makes of the address, and this one string feeds the label, the title and
 * the button, so the user sees just what will be opened. draw() then centers label and button.
 */
#include "components/browser/LinkPage.h"

#include <QUrl>

#include "app/Text.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Browser.h"
#include "skins/Palette.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void LinkPage::initialize()
{
    WebPage::initialize();
    const auto texts = make<Component>();
    _address = parts::addLabel(*texts, QZMobileUtil::boldText(16, 0x333333, TextFormat::Align::Center));
    _panel = parts::addScrollPanel(*this, texts, palette::white);
    _button = make<QZLabelButton>();
    _button->setLabel("WEB_BROWSER_OPEN_OUTSIDE"_text);
    _button->fitLabel();
    // Reads _url at the click, so this one listener serves every later load().
    _button->addEventListener(PointerEvent::click, {this, [this] { browser::open(_url); }});
    _button->setVisible(false);  // until there is an address
    addChild(_button);
}

void LinkPage::load(const QString& url)
{
    _url = browser::webAddress(url);
    _address->setText(_url);
    // Hides the button again if the new address comes out empty.
    _button->setVisible(!_url.isEmpty());
    // Comes after _url is set, because listeners may ask for title() at once.
    dispatchEvent(TITLE_CHANGE);
    invalidate();
}

QString LinkPage::title() const
{
    // Only the host, in its ASCII form: a name with other letters appears with xn-- in it.
    return QUrl(_url).host(QUrl::FullyEncoded);
}

void LinkPage::draw()
{
    const double gap = optimizeSize(20);
    // Has to come first, as the panel takes its size from the wrapped text.
    _address->wrapWithin(width() - 2 * gap);
    // However long the address is, the button stays on the screen
    const double room = std::max(0.0, height() - 3 * gap - _button->height());
    // The panel is as high as its text until the room is used up, then it scrolls: a height of
    // 600, gaps of 20 and a button of 40 leave 500.
    _panel->setSize(_address->width(), std::min(_panel->getScrollContent()->bounds().bottom(), room));
    _panel->update();
    // Panel, gap and button are centered as one block: 100 + 20 + 40 in a height of 600 start at
    // 220.
    const double y = (height() - _panel->height() - gap - _button->height()) / 2;
    _panel->setPosition((width() - _panel->width()) / 2, y);
    _button->setPosition((width() - _button->width()) / 2, y + _panel->height() + gap);
}

}  // namespace aulivo
