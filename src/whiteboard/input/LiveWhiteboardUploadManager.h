#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/LocalFile.h"
#include "runtime/http/Upload.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class PreuploadDocumentData;
class RemoteEvent;

/// Sends a document of this user to the seminar's converter, one at a time, and tells with
/// LiveWhiteboardUploadManagerEvents what becomes of it. No screen offers it yet.
class LiveWhiteboardUploadManager final : public Singleton<LiveWhiteboardUploadManager, EventSource> {
public:
    using Singleton::Singleton;
    void destroy();  ///< the next user gets a new one

    void requestConvertDocument(const std::shared_ptr<LocalFile>& file);  ///< nothing while another one is under way
    void requestCancelConvertDocument();
    [[nodiscard]] const std::shared_ptr<LocalFile>& uploadingFile() const { return _convertingFileReferrence; }

protected:
    void initialize() override;

private:
    void onReplied();
    void onUploadFailed();
    void onConverted(RemoteEvent& event);
    void complete(const std::shared_ptr<PreuploadDocumentData>& document);
    void fail(int code);
    void tell(const QString& type, int value = -1, const std::shared_ptr<PreuploadDocumentData>& document = {});
    void clearState();

    std::shared_ptr<LocalFile> _convertingFileReferrence;  // until it is converted
    std::shared_ptr<Upload> _upload;                       // until the converter has the file
    QString _currentConvertId;
};

}  // namespace aulivo
