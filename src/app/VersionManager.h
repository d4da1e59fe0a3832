#pragma once

#include "runtime/object/Callback.h"
#include "ui/QZAlert.h"

/// The version gate: compares the running application with what the gateway still accepts, and asks the user.
namespace aulivo::VersionManager {

inline const QString USABLE_VERSION = QStringLiteral("usable");
inline const QString WARNED_VERSION = QStringLiteral("warned");
inline const QString CAN_NOT_USE_VERSION = QStringLiteral("can_not_use");

[[nodiscard]] QString checkVersion(const QString& warn, const QString& must);

/// Asks the user to update a version that isn't usable, and leads to its store. `onAnswer` hears first whether to go on
/// with this version all the same.
void askForUpdate(const QString& verdict, const QString& androidUrl, const QString& iOSUrl,
                  const std::shared_ptr<QZScreen>& parentScreen, const Callback<void(bool goesOn)>& onAnswer);

/// Asks to update: button 0 now, 1 later. The handler hears the answer; a further question replaces this one silently.
std::shared_ptr<QZAlert> showCanNotUseAlert(const EventHandler& closeHandler,
                                            const std::shared_ptr<QZScreen>& parentScreen);
std::shared_ptr<QZAlert> showWarningAlert(const EventHandler& closeHandler,
                                          const std::shared_ptr<QZScreen>& parentScreen);
[[nodiscard]] bool isConfirming(const QZScreen* screen);  ///< this screen's question is open
void withdraw(const QZScreen* screen);                    ///< closes it, as the screen ends

/// Leads to the store. A web address is shown first, as that of any link; where there is neither, the user hears so.
void openVersionUpBrowser(const QString& androidUrl, const QString& iOSUrl);

}  // namespace aulivo::VersionManager
