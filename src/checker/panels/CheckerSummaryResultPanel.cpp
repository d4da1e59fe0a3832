/*
 * Creates the three result containers once and switches between them by visibility. A change
 * method shows its own container and hides the other two.
 */
#include "checker/panels/CheckerSummaryResultPanel.h"

#include "checker/panels/GoodResultContainer.h"
#include "checker/panels/NgResultContainer.h"
#include "checker/panels/OkResultContainer.h"

namespace aulivo {

void CheckerSummaryResultPanel::initialize()
{
    CheckerPanel::initialize();
    _good = make<GoodResultContainer>();
    _ok = make<OkResultContainer>();
    _ng = make<NgResultContainer>();
    _containers = {_good, _ok, _ng};
    for (const auto& container : _containers) {
        // Dispatches a container's event again from this panel, so that listeners need to know
        // only the panel.
        container->addEventListener(CheckerPanelEvent::CLICKED_SHOW_DETAILED_RESULT_BUTTON,
                                    {this, [this](Event& event) { dispatchEvent(share(&event)); }});
        addPart(container);
    }
}

void CheckerSummaryResultPanel::changeGoodResultState()
{
    showResultConatiner(*_good);
}

void CheckerSummaryResultPanel::changeOkResultState(const QStringList& suggestMessages)
{
    // Puts a blank line between messages; an empty list gives an empty text.
    _ok->setDescription(suggestMessages.join(u"\n\n"_s));
    showResultConatiner(*_ok);
}

void CheckerSummaryResultPanel::changeNgResultState()
{
    showResultConatiner(*_ng);
}

void CheckerSummaryResultPanel::showResultConatiner(const BaseResultContainer& shown)
{
    for (const auto& container : _containers)
        container->setVisible(container.get() == &shown);
}

void CheckerSummaryResultPanel::fitParts()
{
    // Hidden containers get the full size too, so showing another one needs no new fitting.
    for (const auto& container : _containers)
        container->setSize(width(), height());
}

}  // namespace aulivo
