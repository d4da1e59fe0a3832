#pragma once

#include "app/SeminarNotificationNames.h"
#include "core/NotificationCenter.h"
#include "ui/QZScreen.h"

namespace aulivo {

/// What a screen does at the back key. A screen that comes because of the key hears of it at once, and does nothing
/// yet.
inline void observeBackKey(QZScreen* screen, const std::function<void()>& goBack)
{
    const auto onKey = [screen, goBack](const Notification& notification) {
        const Value& shownAtTheKey = notification.userInfo;
        if (shownAtTheKey.isNothing() || shownAtTheKey == share(screen))
            goBack();
    };
    NotificationCenter::getDefaultCenter()->addObserver({screen, onKey},
                                                        SeminarNotificationNames::nApplicationBackButtonClick);
}

}  // namespace aulivo
