/*
 * Runs the way into a content from the overlay to the room, while derived classes name the events,
 * messages and screens. willStackPush() only plans enter(); that listens to the core and then
 * starts it, so no early event is missed. Success replaces this screen with the room, failure
 * shows a message and goes to the main menu, and back returns to the description.
 */
#include "screens/contents/EnterToContentsProcessScreen.h"

#include "app/ErrorCodeType.h"
#include "app/MobileLanguageManager.h"
#include "app/processing.h"
#include "ondemand/OndemandCore.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"
#include "skins/Palette.h"

namespace aulivo {

void EnterToContentsProcessScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackground(palette::page);
}

void EnterToContentsProcessScreen::willStackPush()
{
    AbstractMobileScreen::willStackPush();
    processing::show(_cause, this);
    _start = Schedule::instance().after(0, Callback<void()>(this, &EnterToContentsProcessScreen::enter));
}

/// In the next turn: a room that was left a moment ago ends its connections first.
void EnterToContentsProcessScreen::enter()
{
    _core->addEventListener(successEvent(), {this, [this] { replaceScreen(room()); }});
    _core->addEventListener(failureEvents(), {this, &EnterToContentsProcessScreen::fail});
    run();
}

// The start may still be pending, so it is cancelled as well. The core may outlive this screen and
// must not call it afterwards.
void EnterToContentsProcessScreen::willStackPop()
{
    AbstractMobileScreen::willStackPop();
    Schedule::instance().cancel(_start);
    processing::hide(_cause, this);
    _core->removeEventListenersOf(this);
}

/// A connection that stayed would take the place of another viewer.
void EnterToContentsProcessScreen::leaveServers()
{
    // Listeners go first, so nothing the disconnect sets off can reach fail() or open the room.
    _core->removeEventListenersOf(this);
    OndemandCore::getInstance()->runDisconnect();
}

void EnterToContentsProcessScreen::nApplicationBackButtonClickHandler()
{
    leaveServers();
    replaceScreen(descriptionScreen());
}

void EnterToContentsProcessScreen::fail(const Event& failure)
{
    // The message is made while the event is at hand, before its source is torn down.
    const QString message = messageOf(failure);
    leaveServers();
    removeAllObservers();
    processing::hide(_cause, this);
    giveUp(message, {this, &goToMainScreen});
}

QString EnterToContentsProcessScreen::enterError(const QString& code)
{
    return MobileLanguageManager::getValue("ERROR_OF_ENTER_TO_LIVE_SEMINAR"_text) + u'(' + code + u')';
}

QString EnterToContentsProcessScreen::loadError()
{
    return MobileLanguageManager::getValue("ERROR_OF_LOAD_DATA"_text, {ErrorCodeType::LOAD_FAIL_DATA_ERROR_CODE});
}

}  // namespace aulivo
