#pragma once

#include "app/IWebBrowser.h"

namespace aulivo {

class WebPage;

/// A window with a web page. Its title is the page's.
class WebViewBrowser final : public IWebBrowser {
public:
    WebViewBrowser();

    void show(const QString& url) override;
    void close() override;
    void layout() override;

protected:
    void createChildrens() override;
    void onClickRightButton() override { close(); }

private:
    std::shared_ptr<WebPage> _page;
};

}  // namespace aulivo
