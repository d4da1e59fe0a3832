/*
 * Fills the description page from the shared DocumentDefine, and its subtitle from the locally
 * kept date of last play.
 */
#include "screens/contents/DocumentDescriptionScreen.h"

#include "app/localData/LocalDataManager.h"
#include "data/settings/DocumentDefine.h"
#include "screens/contents/ContentsRoad.h"
#include "screens/lastPlayed.h"
#include "skins/SkinConst.h"

namespace aulivo {

SkinClassSet DocumentDescriptionScreen::titleIconSkinClassSet() const
{
    return SkinConst::DocumentIconSkin();
}

QString DocumentDescriptionScreen::titleStr() const
{
    return DocumentDefine::getInstance()->documentTitle();
}

QString DocumentDescriptionScreen::subTitleStr() const
{
    return lastPlayed(LocalDataManager::getInstance()->getLastPlayDateDocument());
}

QString DocumentDescriptionScreen::descriptionStr() const
{
    return DocumentDefine::getInstance()->description();
}

// Asks the road and names no screen itself, so the start button leads where GetContentsInfoScreen
// goes when it skips the description.
std::shared_ptr<QZScreen> DocumentDescriptionScreen::nextScreen() const
{
    return ContentsRoad::ofDocument().nextScreen();
}

}  // namespace aulivo
