#pragma once

#include "service/seminar/Center.h"

namespace aulivo::service {

/// The files that a seminar offers. Clients send more and take some away.
class Cabinet {
public:
    Cabinet(HttpSite& site, Center& center);

private:
    HttpResponse take(const HttpRequest& request);

    Center& _center;
    int _lastKey = 0;
};

}  // namespace aulivo::service
