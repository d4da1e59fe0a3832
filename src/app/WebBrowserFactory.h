#pragma once

#include "app/IWebBrowser.h"

/// Keeps at most one in-app browser open.
namespace aulivo::WebBrowserFactory {

void setBrowserClass(std::function<std::shared_ptr<IWebBrowser>()> newBrowser);  ///< before the first `show`

void show(const QString& url);
void forceHide();

}  // namespace aulivo::WebBrowserFactory
