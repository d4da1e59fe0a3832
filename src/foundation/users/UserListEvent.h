#pragma once

#include "data/users/UserData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The presenter or the speaker changes. Most carry the user whom they are about.
class UserListEvent final : public EventClass<UserListEvent> {
public:
    // Somebody is about to take over: their stream can be prepared
    static inline const QString DID_READY_PRESENTER = QStringLiteral("didReadyPresenter");
    static inline const QString DID_REMOVE_READY_PRESENTER = QStringLiteral("didRemoveReadyPresenter");
    static inline const QString DID_READY_SPEAKER = QStringLiteral("didReadySpeaker");
    static inline const QString DID_REMOVE_READY_SPEAKER = QStringLiteral("didRemoveReadySpeaker");

    // The order of a change: announced (an empty user for nobody), the old one goes, the new one comes
    static inline const QString WILL_UPDATE_PRESENTER_DATA = QStringLiteral("willUpdatePresenterData");
    static inline const QString DID_PREPARE_REMOVE_PRESENTER = QStringLiteral("didPrepareRemovePresenter");
    static inline const QString WILL_ADD_PRESENTER = QStringLiteral("willAddPresenter");
    static inline const QString DID_REMOVE_PRESENTER = QStringLiteral("didRemovePresenter");  ///< without user
    static inline const QString DID_ADD_PRESENTER = QStringLiteral("didAddPresenter");
    static inline const QString WILL_UPDATE_SPEAKER_DATA = QStringLiteral("willUpdateSpeakerData");
    static inline const QString DID_PREPARE_REMOVE_SPEAKER = QStringLiteral("didPrepareRemoveSpeaker");
    static inline const QString WILL_ADD_SPEAKER = QStringLiteral("willAddSpeaker");      ///< without user
    static inline const QString DID_REMOVE_SPEAKER = QStringLiteral("didRemoveSpeaker");  ///< without user
    static inline const QString DID_ADD_SPEAKER = QStringLiteral("didAddSpeaker");

    static inline const QString WILL_REMOVE_ALL_BY_DISCONNECT = QStringLiteral("willRemoveAllByDisconnect");

    explicit UserListEvent(const QString& type, std::shared_ptr<UserData> user = nullptr)
        : EventClass(type), _user(std::move(user))
    {
    }

    [[nodiscard]] const std::shared_ptr<UserData>& value() const { return _user; }

private:
    std::shared_ptr<UserData> _user;
};

}  // namespace aulivo
