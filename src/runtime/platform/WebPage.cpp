/*
 * Keeps the program's page factory in one shared Engine; without an earlier setFactory(), create()
 * calls an empty std::function, which throws std::bad_function_call.
 */
#include "runtime/platform/WebPage.h"

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

struct Engine {
    WebPage::Factory newPage;
};

Engine& engine()
{
    return *Singletons::get<Engine>([] { return std::make_shared<Engine>(); });
}

}  // namespace

void WebPage::setFactory(Factory factory)
{
    engine().newPage = std::move(factory);
}

std::shared_ptr<WebPage> WebPage::create()
{
    return engine().newPage();
}

}  // namespace aulivo
