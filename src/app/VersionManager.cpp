#include "app/VersionManager.h"

#include "app/MainModelLocator.h"
#include "app/Text.h"
#include "app/WebBrowserFactory.h"
#include "core/OSTypeUtils.h"
#include "core/SeminarCoreUtils.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Browser.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZNotify.h"

namespace aulivo::VersionManager {
namespace {

/// The one question that may be open.
struct Question {
    std::shared_ptr<QZAlert> alert;
    std::weak_ptr<QZScreen> parentScreen;
};

Question& question()
{
    return *Singletons::get<Question>([] { return std::make_shared<Question>(); });
}

std::shared_ptr<QZAlert> ask(Text words, const EventHandler& closeHandler,
                             const std::shared_ptr<QZScreen>& parentScreen)
{
    QZMobileApplication::getInstance()->hidePopupView(question().alert);
    const auto alert = QZAlert::show({}, words, Text::LABEL_SOON, {Text::LABEL_LATER});
    alert->addEventListener(QZAlertEvent::CLOSE, closeHandler);
    alert->addEventListener(QZAlertEvent::CLOSE, [closed = alert.get()] {
        if (question().alert.get() == closed)  // the answer may have led to the next question
            question() = {};
    });
    question() = {alert, parentScreen};
    return alert;
}

}  // namespace

QString checkVersion(const QString& warn, const QString& must)
{
    const QString& current = MainModelLocator::getInstance()->applicationVersion;
    if (SeminarCoreUtils::compareVersion(must, current) == 1)
        return CAN_NOT_USE_VERSION;
    return SeminarCoreUtils::compareVersion(current, warn) >= 0 ? USABLE_VERSION : WARNED_VERSION;
}

void askForUpdate(const QString& verdict, const QString& androidUrl, const QString& iOSUrl,
                  const std::shared_ptr<QZScreen>& parentScreen, const Callback<void(bool goesOn)>& onAnswer)
{
    const bool mayGoOn = verdict == WARNED_VERSION;
    const EventHandler onClose = [=](const QZAlertEvent& answer) {
        constexpr std::uint32_t updateNow = 0;
        const bool updates = answer.buttonIndex() == updateNow;
        onAnswer(mayGoOn && !updates);
        if (updates)
            openVersionUpBrowser(androidUrl, iOSUrl);
    };
    if (mayGoOn)
        showWarningAlert(onClose, parentScreen);
    else
        showCanNotUseAlert(onClose, parentScreen);
}

std::shared_ptr<QZAlert> showCanNotUseAlert(const EventHandler& closeHandler,
                                            const std::shared_ptr<QZScreen>& parentScreen)
{
    return ask(Text::CAN_NOT_USE_VERSION, closeHandler, parentScreen);
}

std::shared_ptr<QZAlert> showWarningAlert(const EventHandler& closeHandler,
                                          const std::shared_ptr<QZScreen>& parentScreen)
{
    return ask(Text::OLD_VERSION_WARNING, closeHandler, parentScreen);
}

bool isConfirming(const QZScreen* screen)
{
    return question().alert && question().parentScreen.lock().get() == screen;
}

void withdraw(const QZScreen* screen)
{
    if (isConfirming(screen))
        QZMobileApplication::getInstance()->hidePopupView(std::exchange(question(), {}).alert);
}

void openVersionUpBrowser(const QString& androidUrl, const QString& iOSUrl)
{
    const QString& address = OSTypeUtils::isiOS() ? iOSUrl : androidUrl;
    if (browser::isWebAddress(address))
        WebBrowserFactory::show(address);  // no store vouches for what lies there
    else if (!browser::open(address, {"market", "itms-apps"}))
        QZNotify::notify(Text::NOTICE_NO_STORE);
}

}  // namespace aulivo::VersionManager
