#pragma once

#include "data/whiteboard/ImageData.h"

namespace aulivo {

class DocumentUploadData;

/// A document that lies on the image server and can be put on the whiteboard.
class PreuploadDocumentData final : public Object {
public:
    /// Of {name, isFolder, files}. The WhiteboardStatusManager gets to know its pictures, also one that comes alone.
    explicit PreuploadDocumentData(const Value& data);

    /// Of what the converter made; none when its pictures can't be found.
    static std::shared_ptr<PreuploadDocumentData> create(const DocumentUploadData& result, const QString& name);

    QString name;
    bool isFolder = false;
    std::vector<ImageData> files;  ///< one a page
    [[nodiscard]] bool isAnimation() const { return std::ranges::any_of(files, &ImageData::isAnimation); }
};

}  // namespace aulivo
