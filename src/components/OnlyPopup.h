#pragma once

#include "runtime/object/Singletons.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

/// Base of popups of which there is at most one:
///
///     class HelpWindow final : public OnlyPopup<HelpWindow, AulivoContent>
///     …
///     HelpWindow::show();
template <class Self, std::derived_from<QZScreen> Base>
class OnlyPopup : public Base {
public:
    using Base::Base;

    static void show()  ///< the shown one stays
    {
        if (!shown())
            shown() = make<Self>();
        QZMobileApplication::getInstance()->showPopupView(shown());
    }

    [[nodiscard]] static bool isOpen() { return shown() != nullptr; }

    static void close()
    {
        const std::shared_ptr<Self> window = std::exchange(shown(), nullptr);
        if (!window)
            return;
        QZMobileApplication::getInstance()->hidePopupView(window);
        window->destroy();
    }

protected:
    struct Shown {
        std::shared_ptr<Self> window;
    };

    [[nodiscard]] static std::shared_ptr<Self>& shown()  ///< or none
    {
        return Singletons::get<Shown>([] { return std::make_shared<Shown>(); })->window;
    }
};

}  // namespace aulivo
