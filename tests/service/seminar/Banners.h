#pragma once

#include "service/seminar/Settings.h"

namespace aulivo::service {

/// The advertising of a seminar. One of its pictures is missing.
class Banners {
public:
    Banners(HttpSite& site, Settings& settings, const QString& address, Script& script);
};

}  // namespace aulivo::service
