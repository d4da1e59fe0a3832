#pragma once

#include "data/settings/SeminarDefine.h"

namespace aulivo {

/// The settings of the stored document that was opened last: one record, emptied and refilled by each login.
class DocumentDefine final : public SeminarDefine {
    struct Key {};

public:
    explicit DocumentDefine(Key) {}

    static void createWithObject(const Value& data);
    [[nodiscard]] static std::shared_ptr<DocumentDefine> getInstance();  ///< none before the first login
    [[nodiscard]] static bool initialized();

    const TextSetting ondemandId{*this, "ondemandId"};
    const TextSetting userHash{*this, "userHash"};
    const NumberSetting playerCapacity{*this, "maxLimitPlayerLength"};
    const TextSetting documentTitle{*this, "title"};
    const NumberSetting isPublic{*this, "isPublic"};  ///< 1: may be played
    const TextSetting publicKey{*this, "publicKey"};
    const NumberSetting isHistory{*this, "isHistory"};  ///< 1: goes into the history
    const ListSetting uploadedImageDocuments{*this, "uploadDocuments"};

    /// The host of the document's pages; some results name it only in a list.
    [[nodiscard]] QString whiteBoardServerAddress() const;

    // What the race for protocol and port found
    QString whiteboardServerProtocol;
    QString whiteboardServerPort;
    [[nodiscard]] QString whiteboardServerUrl() const;

    void destroy() override;

protected:
    void setData(const Value& data) override;
};

}  // namespace aulivo
