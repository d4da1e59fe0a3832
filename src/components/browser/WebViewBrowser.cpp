/*
 * Puts a WebPage into a popup window. show() opens the window and loads the address, the page's
 * events keep the window's title up to date, and close() hides the window and destroys both. The
 * page is made in createChildrens(), which must have run before an address can be loaded.
 */
#include "components/browser/WebViewBrowser.h"

#include "app/Text.h"
#include "runtime/platform/WebPage.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

WebViewBrowser::WebViewBrowser() : IWebBrowser({.size = 0.9, .rightButtonVisible = true}) {}

void WebViewBrowser::createChildrens()
{
    AulivoContent::createChildrens();
    _page = WebPage::create();
    _page->containment = Containment::Uncontained;
    _page->addEventListener(WebPage::LOCATION_CHANGING, {this, [this] { setTitle("WEB_BROWSER_LOADING"_text); }});
    _page->addEventListener(WebPage::TITLE_CHANGE, {this, [this] { setTitle(_page->title()); }});
    addChild(_page);
}

void WebViewBrowser::show(const QString& url)
{
    QZMobileApplication::getInstance()->showPopupView(share(this));
    const QString address = url.trimmed();
    // The window opens even without an address, just with nothing loaded.
    if (address.isEmpty())
        return;
    const bool isWhole =
        address.startsWith(u"http://", Qt::CaseInsensitive) || address.startsWith(u"https://", Qt::CaseInsensitive);
    _page->load(isWhole ? address : u"http://"_s + address);
}

void WebViewBrowser::close()
{
    // Keeps the window alive to the end: hiding it or a listener to CLOSE may drop the last other
    // reference.
    const auto self = share(this);
    QZMobileApplication::getInstance()->hidePopupView(self);
    dispatchEvent(CLOSE);
    _page->destroy();
    destroy();
}

void WebViewBrowser::layout()
{
    IWebBrowser::layout();
    // Until createChildrens() has run there is no page to place.
    if (!_page)
        return;
    const QPointF top = contentOriginalPosition();
    _page->setPosition(top.x(), top.y());
    // Reaches from the content's top to the lower edge of the body: a body at 40 with a height of
    // 500 and a top of 60 give 480.
    _page->setSize(bodyBackground->width(), bodyBackground->y() + bodyBackground->height() - top.y());
}

}  // namespace aulivo
