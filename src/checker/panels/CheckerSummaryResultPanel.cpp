#include "checker/panels/CheckerSummaryResultPanel.h"

#include "checker/panels/GoodResultContainer.h"
#include "checker/panels/NgResultContainer.h"
#include "checker/panels/OkResultContainer.h"

namespace aulivo {

void CheckerSummaryResultPanel::initialize()
{
    CheckerPanel::initialize();
    _good = addContainer<GoodResultContainer>();
    _ok = addContainer<OkResultContainer>();
    _ng = addContainer<NgResultContainer>();
}

template <class Container>
std::shared_ptr<Container> CheckerSummaryResultPanel::addContainer()
{
    const auto container = make<Container>();
    container->addEventListener(CheckerPanelEvent::CLICKED_SHOW_DETAILED_RESULT_BUTTON,
                                {this, [this](Event& event) { dispatchEvent(share(&event)); }});
    _containers.push_back(container);
    addPart(container);
    return container;
}

void CheckerSummaryResultPanel::changeGoodResultState()
{
    showResultConatiner(*_good);
}

void CheckerSummaryResultPanel::changeOkResultState(const QStringList& suggestMessages)
{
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
    for (const auto& container : _containers)
        container->setSize(width(), height());
}

void CheckerSummaryResultPanel::destroy()
{
    for (const auto& container : _containers)
        container->destroy();
    CheckerPanel::destroy();
}

}  // namespace aulivo
