#pragma once

#include "data/users/UserData.h"
#include "foundation/users/MyUserDataPropertyChangeEvent.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class RemoteEvent;
class UserListEvent;

/// The user of this device. The role comes from the login and then follows the presenter and speaker of the UserList:
/// a host presents or assists, one of the audience speaks or listens.
class MyUserData final : public Singleton<MyUserData, UserData> {
public:
    using Singleton::Singleton;
    void initialize() override;

    /// Takes the result of a login. Nothing but the role is reset: `initialize` comes first.
    void initData(const Value& loginResult) override;

    [[nodiscard]] bool isListening() const { return asAudience() && !isSpeaker(); }
    [[nodiscard]] bool isObserver() const;  ///< by the settings of the seminar, whatever the role

    /// The own camera is one of those that the hosts show at random.
    Property<bool, MyUserDataPropertyChangeEvent> audienceRandomPlay{
        *this, "audienceRandomPlay", MyUserDataPropertyChangeEvent::DID_CHANGE_AUDIENCE_RANDOM_PLAY};
    /// To be called with everybody whose camera is shown at random each time somebody was added.
    void randomPlayAdded(const QStringList& pids) { showAtRandom(pids.contains(pid)); }
    bool reservedSpeaker = false;  ///< no longer shown at random, to speak next

    // Bitrate variants of the presenter's stream; 0 and unchangeable without presenter
    [[nodiscard]] int presentersMultiBitrateLength() const;
    void setPresentersMultiBitrateLength(int length);

private:
    void followRoom();
    void onWillAddPresenter(UserListEvent& event);
    void onDidRemovePresenter();
    void onDidAddSpeaker(UserListEvent& event);
    void onDidRemoveSpeaker();
    void showAtRandom(bool isShown);
    void onRequestUnpublishForRandomPlay(RemoteEvent& event);
};

}  // namespace aulivo
