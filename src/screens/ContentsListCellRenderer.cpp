/*
 * Fills a history row from a LocalContentData and turns taps into click events. The base class
 * decides when showContent runs and which tap calls choose.
 */
#include "screens/ContentsListCellRenderer.h"

#include "app/localData/OndemandData.h"
#include "core/Utils.h"
#include "screens/ContentsListClickEvent.h"
#include "screens/lastPlayed.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void ContentsListCellRenderer::initialize()
{
    ContentRow::initialize();
    _duration = addFact();
    _lastPlayDate = addFact();
}

void ContentsListCellRenderer::choose(bool isDetailSkip)
{
    // The final true lets the event bubble from the row up to the list, where the history screen
    // listens. A row holding no LocalContentData sends nothing.
    if (const auto row = data().toObject<LocalContentData>())
        dispatchEvent(make<ContentsListClickEvent>(ContentsListClickEvent::CLICK, row, isDetailSkip, true));
}

void ContentsListCellRenderer::showContent()
{
    const auto content = data().toObject<LocalContentData>();
    // Null for a content of another type, which then gets the document icon and a dash for its
    // length. The data itself must be a LocalContentData, as content is used unchecked.
    const auto* recording = dynamic_cast<const localData::OndemandData*>(content.get());
    show(recording ? SkinConst::OndemandIconSkin() : SkinConst::DocumentIconSkin(), content->title,
         SkinConst::ViewingButtonSkin());
    // Comes after show, since placeFact measures up to the button that show has placed.
    placeFact(*_duration, recording ? Utils::convertSecNumberToTimeString(recording->totalDurationSecond) : u"-"_s, 0);
    placeFact(*_lastPlayDate, lastPlayed(content->lastPlayDate), QZMobileUtil::optimizeSize(105));
}

}  // namespace aulivo
