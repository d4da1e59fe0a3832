#include "app/WebBrowserFactory.h"

#include "runtime/object/Singletons.h"

namespace aulivo::WebBrowserFactory {
namespace {

struct State {
    std::function<std::shared_ptr<IWebBrowser>()> newBrowser;
    std::shared_ptr<IWebBrowser> shown;
};

State& state()
{
    return *Singletons::get<State>([] { return std::make_shared<State>(); });
}

}  // namespace

void setBrowserClass(std::function<std::shared_ptr<IWebBrowser>()> newBrowser)
{
    state().newBrowser = std::move(newBrowser);
}

void show(const QString& url)
{
    forceHide();
    const auto view = state().newBrowser();
    state().shown = view;
    view->addEventListener(IWebBrowser::CLOSE, [closed = view.get()] {
        if (state().shown.get() == closed)
            state().shown = nullptr;
    });
    view->show(url);
}

void forceHide()
{
    if (const auto view = std::exchange(state().shown, nullptr))
        view->close();
}

}  // namespace aulivo::WebBrowserFactory
