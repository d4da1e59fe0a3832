#pragma once

#include "data/users/UserData.h"

namespace aulivo {

/// The presenter of a recording at the point that is being played.
class OndemandPresenterUserData final : public UserData {
public:
    void initData(const Value& data) override
    {
        UserData::initData(data);
        isSharing = false;
        isPlayingMovie = false;
    }

    bool isSharing = false;
    bool isPlayingMovie = false;
};

}  // namespace aulivo
