#pragma once

#include <functional>

#include "runtime/kit/Component.h"

namespace aulivo {

/// Shows a web page at its place. Which engine does so is the program's choice.
class WebPage : public Component {
public:
    static inline const QString LOCATION_CHANGING = QStringLiteral("locationChanging");  ///< the page leads elsewhere
    static inline const QString TITLE_CHANGE = QStringLiteral("titleChange");

    virtual void load(const QString& url) = 0;  ///< http or https
    [[nodiscard]] virtual QString title() const = 0;

    using Factory = std::function<std::shared_ptr<WebPage>()>;
    static void setFactory(Factory factory);
    [[nodiscard]] static std::shared_ptr<WebPage> create();  ///< by the factory, which must be there
};

}  // namespace aulivo
