/*
 * Asks for the viewer's name ahead of a recording. The texts, the greatest length and the known
 * name come from OndemandDefine, the entered name goes to OndemandViewingLogger, and
 * EnterToOndemandProcessScreen follows.
 */
#include "screens/contents/OndemandNameInputScreen.h"

#include "data/settings/OndemandDefine.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "screens/contents/EnterToOndemandProcessScreen.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"

namespace aulivo {

QString OndemandNameInputScreen::title() const
{
    return OndemandDefine::getInstance()->ondemandTitle();
}

QString OndemandNameInputScreen::caption() const
{
    return OndemandDefine::getInstance()->userNameInputCaption();
}

int OndemandNameInputScreen::maxLength() const
{
    return static_cast<int>(OndemandDefine::getInstance()->userNameMaxLength());
}

QString OndemandNameInputScreen::userName() const
{
    return OndemandDefine::getInstance()->userName();
}

void OndemandNameInputScreen::insertUserName(const QString& name)
{
    // The logger is a singleton, so the name outlives this screen, which is replaced next.
    // OndemandDefine isn't changed by it.
    OndemandViewingLogger::getInstance()->myUserName = name;
}

void OndemandNameInputScreen::gotoNextScreen()
{
    replaceScreen(make<EnterToOndemandProcessScreen>());
}

void OndemandNameInputScreen::exitConfirmSheetCloseHandler()
{
    goToMainScreen();
}

}  // namespace aulivo
