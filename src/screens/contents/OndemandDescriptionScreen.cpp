/*
 * Fills the description page of the present recording. Title, length and text are read from
 * OndemandDefine at each call, the day of the last viewing from LocalDataManager, and ContentsRoad
 * chooses the screen that comes next.
 */
#include "screens/contents/OndemandDescriptionScreen.h"

#include "app/localData/LocalDataManager.h"
#include "core/TimeUtils.h"
#include "data/settings/OndemandDefine.h"
#include "screens/contents/ContentsRoad.h"
#include "screens/lastPlayed.h"

namespace aulivo {

QString OndemandDescriptionScreen::titleStr() const
{
    return OndemandDefine::getInstance()->ondemandTitle();
}

QString OndemandDescriptionScreen::subTitleStr() const
{
    // The cast drops a fraction of a second before the multiplication: 90.7 would give 90000, not
    // 90700.
    const int totalMs = static_cast<int>(OndemandDefine::getInstance()->totalDuration()) * 1000;
    return MobileLanguageManager::getValue("TOTAL_TIME_LABEL"_text, {TimeUtils::getTimeFromMilliSecond(totalMs)}) +
           u"    "_s + lastPlayed(LocalDataManager::getInstance()->getLastPlayDateOndemand());
}

QString OndemandDescriptionScreen::descriptionStr() const
{
    return OndemandDefine::getInstance()->description();
}

std::shared_ptr<QZScreen> OndemandDescriptionScreen::nextScreen() const
{
    return ContentsRoad::ofRecording().nextScreen();
}

}  // namespace aulivo
