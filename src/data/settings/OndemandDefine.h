#pragma once

#include "core/Notification.h"
#include "data/settings/CurrentDefine.h"

namespace aulivo {

/// The settings of the recording that was logged in to last.
class OndemandDefine final : public CurrentDefine<OndemandDefine> {
public:
    static const InternedName nDidInitialize;                        ///< posted when a recording's record is ready
    static inline const QString QBOX_DIR = QStringLiteral("qbox/");  ///< before the file names of recorded streams

    using CurrentDefine::CurrentDefine;

    /// Builds the record of a new login, and with it the lists of recorded files, speeds and resolutions.
    static void createWithObject(const Value& data);

    const TextSetting streamFmsAddress{*this, "streamFmsAddress"};
    const TextSetting streamApplicationName{*this, "streamApplicationName"};
    const TextSetting streamInstanceName{*this, "streamInstanceName"};
    const TextSetting roomKey{*this, "roomId"};
    const TextSetting ondemandId{*this, "ondemandId"};
    const TextSetting userHash{*this, "userHash"};
    const NumberSetting playerCapacity{*this, "maxLimitPlayerLength"};
    const TextSetting ondemandTitle{*this, "title"};
    const ListSetting bannerImageURL{*this, "bannerUrl"};
    const NumberSetting bannerRotationDuration{*this, "bannerDuration"};  ///< minutes
    const FlagSetting isRecGatewayMode{*this, "recGatewayMode"};
    const NumberSetting stretchCoefficient{*this, "stretchCoefficient"};  ///< turns recorded times into played ones
    const NumberSetting totalDuration{*this, "totalDuration"};            ///< seconds
    const NumberSetting isPublic{*this, "isPublic"};                      ///< 1: may be played
    const TextSetting publicKey{*this, "publicKey"};
    const NumberSetting isHistory{*this, "isHistory"};  ///< 1: goes into the history
    const IntegerSetting defaultPlayerLayout{*this, "defaultPlayerLayout"};
    const FlagSetting isLayoutProtect{*this, "isLayoutProtect"};
    const TextSetting startPosition{*this, "startPosition"};
    const NumberSetting videoSmallLayoutLimitResolution{*this, "videoSmallLayoutLimitResolution"};
    const FlagSetting useResumePlayOption{*this, "useResumePlayOption"};
    const FlagSetting useUserNameInput{*this, "useUserNameInput"};
    const NumberSetting sceneReplayDuration{*this, "sceneReplayDuration"};  ///< milliseconds before the next scene

    // Derived
    [[nodiscard]] QString centerInstanceName() const;  ///< of the recorded streams; the room's id unless named
    [[nodiscard]] double fixedResolution() const;      ///< 0: adaptive
    [[nodiscard]] bool hasbannerImageURL() const;

    // What the race for protocol and port found
    QString centerServerProtocol;
    QString centerServerPort;
    QString whiteboardServerProtocol;
    QString whiteboardServerPort;
    QString streamServerProtocol;  ///< empty: there is no CDN stream
    QString streamServerPort;
    [[nodiscard]] QString centerServerUrl() const;
    [[nodiscard]] QString whiteboardServerUrl() const;
    [[nodiscard]] QString streamServerUrl() const;

    // Sent, too, but nobody reads them yet
    const ListSetting uploadedImageDocuments{*this, "uploadDocuments"};
    const TextSetting ondemandEndUrl{*this, "ondemandEndUrl"};
    const FlagSetting voiceSearch{*this, "voiceSearch"};
    const TextSetting appScheme{*this, "appScheme"};

protected:
    void setData(const Value& data) override;
};

}  // namespace aulivo
