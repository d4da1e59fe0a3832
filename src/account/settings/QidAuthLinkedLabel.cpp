/*
 * Builds a line from up to three labels set side by side, the second of which opens the web page
 * when clicked.
 */
#include "account/settings/QidAuthLinkedLabel.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Browser.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

void QidAuthLinkedLabel::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    // "Lost it? %%Click here%% now" gives "Lost it? ", "Click here" and " now". A text that starts
    // with "%%" has an empty first piece, so the link is still number 1.
    const QStringList pieces = _text.split(u"%%"_s).mid(0, 3);
    for (int i = 0; i < pieces.size(); ++i) {
        const bool isLink = i == 1;
        TextFormat format = QZMobileUtil::boldText(14);
        format.underline = isLink;
        const auto label = parts::addLabel(*this, format, pieces[i]);
        // The width so far is where the next piece begins.
        label->setPosition(width(), 0);
        if (isLink)
            label->addEventListener(PointerEvent::click, {this, [this] { browser::open(_url); }});
        if (!pieces[i].isEmpty())
            setSize(width() + label->width(), label->height());
    }
}

}  // namespace aulivo
