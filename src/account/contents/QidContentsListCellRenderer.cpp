/*
 * Fills a row with the icon, title, button and period of the content in data(), and turns a choice
 * into a QidListClickEvent.
 */
#include "account/contents/QidContentsListCellRenderer.h"

#include "account/contents/QidListClickEvent.h"
#include "runtime/kit/PushButton.h"
#include "skins/SkinConst.h"

namespace aulivo {

void QidContentsListCellRenderer::initialize()
{
    ContentRow::initialize();
    // Made once per row; showContent() only puts a new text into it.
    _duration = addFact();
}

void QidContentsListCellRenderer::choose(bool isDetailSkip)
{
    const auto content = data().toObject<QidContentsData>();
    // Checked here as well as on the button, so a closed content sends no event however choose()
    // was reached.
    if (content && content->isOpen())
        dispatchEvent(make<QidListClickEvent>(content, isDetailSkip));
}

void QidContentsListCellRenderer::showContent()
{
    const auto content = data().toObject<QidContentsData>();
    show(content->isLive() ? SkinConst::LiveIconSkin() : SkinConst::OndemandIconSkin(), content->title,
         content->isSeminar() ? SkinConst::ViewingButtonSkin() : SkinConst::ExternalViewingButtonSkin());
    viewingButton()->setEnabled(content->isOpen());
    placeFact(*_duration, content->duration, 0);
}

}  // namespace aulivo
