#pragma once

#include <functional>

#include "runtime/display/Node.h"

/// Short notices at the bottom right, above everything else. They stack upwards and go by themselves; nothing waits for
/// them.
namespace aulivo::QZNotify {

/// How notices look that are shown from now on.
struct Style {
    QRgb bodyFontColor = 0x000000;
    bool bodyFontBold = true;
    QRgb titleFontColor = 0x000000;
    bool titleFontBold = false;
    std::function<std::shared_ptr<Node>()> backgroundClass;  ///< none: a drawn panel
    double margin;                                           ///< to the edges and between notices
    double padding;                                          ///< half of it on each side of the text
    double minWidth;
    double bodyFontSize;
    double titleFontSize;

    Style();
};
[[nodiscard]] Style& style();

/// One that is still shown stays for as long again.
void notify(const QString& body, const QString& title = {}, const std::function<void()>& clickCallBack = {},
            int durationMs = 3000);

void reposition();  ///< when the window or what is asked at its lower edge has changed

}  // namespace aulivo::QZNotify
