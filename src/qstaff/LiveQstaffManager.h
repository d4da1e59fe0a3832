#pragma once

#include <optional>

#include "qstaff/QstaffManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What the staff learns in a live room, and two tests of the content network for the audience's streams. They do
/// nothing without the staff's key, nor for who gets no streams from there.
class LiveQstaffManager final : public Singleton<LiveQstaffManager, QstaffManager> {
public:
    // Whose stream is tested
    static inline const QString TYPE_PRESENTER_PC = QStringLiteral("Presenter(PCUser)");
    static inline const QString TYPE_PRESENTER_MOBILE = QStringLiteral("Presenter(MobileUser)");
    static inline const QString TYPE_SPEAKER = QStringLiteral("Speaker");
    static inline const QString TYPE_SHARING = QStringLiteral("Sharing");

    using Singleton::Singleton;
    void destroy() override;

    [[nodiscard]] QString seminarInfo() const override;
    [[nodiscard]] QString presenterInfo() const override;
    [[nodiscard]] QString speakerInfo() const override;
    void requestCopyAppDebugInfo() const override;

    void setCdnDebugUnlockKey(const QString& value) { _cdnDebugUnlockKey = value; }
    [[nodiscard]] bool isCdnDebugUnlockKey(const QString& key) const;            ///< never while there is none
    void requestSendDelay(const QString& unlockKey, const QString& type) const;  ///< reports the stream as late
    void requestSendEfo(const QString& unlockKey, const QString& type) const;  ///< may lead the client to another edge

private:
    enum Target { Presenter, Speaker, Sharing };  // as LiveStreamObserverManager counts them

    [[nodiscard]] static QString suspendLine(int suspendedMs, const PlayStream& stream);

    [[nodiscard]] bool canDebugCdn(const QString& unlockKey) const;
    [[nodiscard]] static std::optional<Target> streamingTarget(const QString& type);
    [[nodiscard]] static Model modelOf(Target target);
    [[nodiscard]] static QString streamName(Target target, bool isMobile);
    [[nodiscard]] static QString getCurrentPresenterStreamName(bool isMobile);

    QString _cdnDebugUnlockKey;
};

}  // namespace aulivo
