#pragma once

#include "data/settings/CurrentDefine.h"

namespace aulivo {

/// The settings of the stored document that was opened last: one record, emptied and refilled by each login.
class DocumentDefine final : public CurrentDefine<DocumentDefine> {
public:
    using CurrentDefine::CurrentDefine;

    static void createWithObject(const Value& data);

    const TextSetting ondemandId{*this, "ondemandId"};
    const TextSetting userHash{*this, "userHash"};
    const TextSetting documentTitle{*this, "title"};
    const NumberSetting isPublic{*this, "isPublic"};  ///< 1: may be played
    const TextSetting publicKey{*this, "publicKey"};
    const NumberSetting isHistory{*this, "isHistory"};  ///< 1: goes into the history

    /// The host of the document's pages; some results name it only in a list.
    [[nodiscard]] QString whiteBoardServerAddress() const;

    // What the race for protocol and port found
    QString whiteboardServerProtocol;
    QString whiteboardServerPort;
    [[nodiscard]] QString whiteboardServerUrl() const;

    // Sent, too, but nobody reads them yet
    const NumberSetting playerCapacity{*this, "maxLimitPlayerLength"};
    const ListSetting uploadedImageDocuments{*this, "uploadDocuments"};

protected:
    void setData(const Value& data) override;
};

}  // namespace aulivo
