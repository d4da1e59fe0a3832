/*
 * Opens a browser popup for several addresses and checks what its page is asked to load, using a
 * page that only notes it.
 */
#include "components/browser/WebViewBrowser.h"

#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/platform/WebPage.h"

namespace aulivo::testing {
namespace {

/// Notes where it is sent.
class NotedPage final : public WebPage {
public:
    // Static, because the page comes from the factory and the test never holds it. The list
    // outlives a page and is therefore cleared before use.
    static inline QStringList visited;

    void load(const QString& url) override { visited.append(url); }
    [[nodiscard]] QString title() const override { return u"Noted"_s; }
};

TEST(WebViewBrowser, completesAddressesThatLackTheirScheme)
{
    const MobileStage mobile;
    WebPage::setFactory(make<NotedPage>);
    NotedPage::visited.clear();
    // Four addresses lead to three visits. Spaces around an address are dropped, a scheme in
    // capitals counts as one, and an empty address opens the browser without loading anything.
    for (const QString& address :
         {u"example.com/a"_s, u" HTTPS://example.com/b "_s, u"http://example.com/c"_s, u""_s}) {
        const auto browser = make<WebViewBrowser>();
        browser->show(address);
        EXPECT_EQ(mobile.app->popupView(), browser);
        browser->close();
        EXPECT_FALSE(mobile.app->popupView());
    }
    EXPECT_EQ(NotedPage::visited,
              QStringList({u"http://example.com/a"_s, u"HTTPS://example.com/b"_s, u"http://example.com/c"_s}));
    // The factory is shared, so it is reset to keep later tests from getting this page.
    WebPage::setFactory({});
}

}  // namespace
}  // namespace aulivo::testing
