/*
 * Stacks a title and, if there is one, a description as labels in a scroll panel. initialize()
 * makes the labels once, each text after its header, and every layout() wraps and stacks them
 * anew. A change of the covered strips leads there, too.
 */
#include "components/areas/DescriptionComponent.h"

#include "app/parts.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

DescriptionComponent::DescriptionComponent(QString title, QString description)
    : _title(std::move(title)), _description(std::move(description))
{
}

void DescriptionComponent::initialize()
{
    SwitchableContainer::initialize();
    setBackground(palette::page);
    _content = make<QZContainer>();
    _content->setBackgroundVisible(false);
    addText(Text::LABEL_SEMINAR_TITLE, _title);
    // An empty description gets no header either. The text is copied because replace() changes the
    // string it is called on.
    if (!_description.isEmpty())
        addText(Text::LABEL_LIVE_DESCRIPTION, QString(_description).replace(u"\r\n"_s, u"\n"_s));
    _panel = parts::addScrollPanel(*this, _content);
}

void DescriptionComponent::addText(Text header, const QString& text)
{
    _texts.push_back(parts::addLabel(*_content, QZMobileUtil::boldText(16), header));
    _texts.push_back(parts::addLabel(*_content, QZMobileUtil::boldText(15, 0x444444), text));
}

void DescriptionComponent::layout()
{
    SwitchableContainer::layout();
    // Before initialize() has made the panel there is nothing to arrange, and without a width
    // nothing can be wrapped.
    if (!_panel || width() <= 0)
        return;
    const double indent = optimizeSize(15);
    // A width of 400 with 60 covered at the right and an indent of 15 leaves 400 - 60 - 30 = 310.
    const double textWidth = width() - coveredRight - 2 * indent;
    double y = 0;
    for (std::size_t i = 0; i < _texts.size(); ++i) {
        _texts[i]->wrapWithin(textWidth);
        _texts[i]->setPosition(0, y);
        // Relies on addText() adding pairs: even indexes are headers with 10 below them, odd ones
        // are texts with 20.
        y += _texts[i]->height() + optimizeSize(i % 2 == 0 ? 10 : 20);
    }
    _panel->setPosition(indent, coveredTop + indent);
    _panel->setSize(textWidth + indent, height() - coveredTop - indent);
    // Of the 20 below the last text only 10 stay. The content is at least 10 higher than the
    // panel, so even a short text can be dragged.
    _content->setSize(textWidth,
                      std::max(y - optimizeSize(10), _panel->height() + optimizeSize(10)));  // it always gives a little
    _panel->update();
}

}  // namespace aulivo
