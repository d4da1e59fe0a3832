#pragma once

#include <QStringList>

#include "qstaff/QstaffDialogManagerEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectionProxy;
class PlayStream;
class VideoComponentModel;

/// What the service's staff learns about a session, and the secret row of taps that leads there. Dispatches
/// QstaffDialogManagerEvents.
class QstaffManager : public EventSource {
public:
    virtual void destroy();

    void setUnlockKeys(const std::vector<int>& keys) { _unlockKeys = keys; }  ///< none: no row is right
    void authUnlockKey(int key);  ///< one tap; each must come within half a second of the last

    // "didUpdate" once a second
    void activate() { _updateTimer->start(); }
    void deactivate() { _updateTimer->reset(); }

    // As it is at this moment
    [[nodiscard]] virtual QString seminarInfo() const { return {}; }
    [[nodiscard]] virtual QString presenterInfo() const;
    [[nodiscard]] virtual QString speakerInfo() const;
    [[nodiscard]] QString sharingInfo() const;
    [[nodiscard]] QString movieInfo() const;

    // To the clipboard
    void requestCopySemInfo() const;
    virtual void requestCopyAppDebugInfo() const {}  ///< the session's settings, without their secrets

protected:
    using Model = std::shared_ptr<VideoComponentModel>;

    void initialize() override;

    [[nodiscard]] static std::shared_ptr<PlayStream> streamOf(const Model& model);  ///< none without a model, too
    /// The lines around the picture's; one text for a stream that tells nothing about its picture.
    [[nodiscard]] static QString statusText(const Model& model, const QStringList& before,
                                            const QStringList& after = {});
    [[nodiscard]] static QStringList getDefaultAudioVideoInfos(const Model& model);
    [[nodiscard]] static QStringList getDefaultVideoInfos(const Model& model);
    [[nodiscard]] static QString getConnectedRootUrlFromCP(const std::shared_ptr<ConnectionProxy>& proxy);
    [[nodiscard]] static QString createItemStr(const QString& name, const QString& value, const QString& unit = {},
                                               bool useIndent = false);
    [[nodiscard]] static QString getModeStr(bool isOn);
    [[nodiscard]] static QString bufferText(const PlayStream& stream);  ///< "length/time"
    static void copySettings(const Value& settings);

    static inline const QString UNKNOWN = QStringLiteral("---");

private:
    [[nodiscard]] static QString textWithSound(const Model& model);

    std::vector<int> _unlockKeys;
    std::size_t _unlockedIndex = 0;  // taps that were right so far
    std::shared_ptr<Timer> _unlockTimer = make<Timer>(500, 1);
    std::shared_ptr<Timer> _updateTimer = make<Timer>(1000);
};

}  // namespace aulivo
