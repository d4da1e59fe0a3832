#pragma once

#include "app/MobileLanguageManager.h"
#include "core/DateUtils.h"

namespace aulivo {

/// When the user has played a content last, for people.
inline QString lastPlayed(const std::optional<Date>& day)
{
    return MobileLanguageManager::getValue("LAST_PLAY_TIME_LABEL"_text,
                                           {day ? DateUtils::format(*day, u"{0}.{1}.{2}"_s) : u"-"_s});
}

}  // namespace aulivo
