#pragma once

#include <array>

#include "data/ComponentModel.h"
#include "data/users/UserData.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class RemoteEvent;
class RemoteUserStatusData;

/// The members of the audience whose cameras the center server has picked at random, in three slots. It outlives the
/// seminar, its slots don't. Dispatches AudienceRandomModelEvents.
class AudienceRandomComponentModel final : public Singleton<AudienceRandomComponentModel, ComponentModel> {
public:
    static constexpr int MAX_PLAY_LENGTH = 3;
    using Slots = std::array<std::shared_ptr<UserData>, MAX_PLAY_LENGTH>;

    using Singleton::Singleton;

    [[nodiscard]] const Slots& playList() const { return _slots; }  ///< none in an empty slot
    void dispatchAllData();  ///< for who comes late, as nobody does yet: an "add" for each user

protected:
    void initialize() override;
    void onDidDisconnectSeminar() override;

private:
    using Mode = UserData::Property<bool> UserData::*;

    void add(const std::shared_ptr<RemoteUserStatusData>& status);
    void remove(const QString& pid);
    void removeAll();
    void onModeChange(RemoteEvent& event, Mode mode);
    [[nodiscard]] int indexOf(const QString& pid) const;  ///< -1: in no slot
    void tell(const QString& type, int index, const std::shared_ptr<UserData>& user = nullptr);

    Slots _slots;
};

}  // namespace aulivo
