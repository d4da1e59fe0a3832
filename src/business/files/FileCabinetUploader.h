#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/LocalFile.h"

namespace aulivo {

class ErrorEvent;
class Event;
class Upload;

/// Sends one file at a time into the seminar's file cabinet. Dispatches the upload's "progress" and one outcome
/// (FileCabinetUploadEvent) a file.
class FileCabinetUploader final : public EventSource {
public:
    static constexpr qint64 FILE_UPLOAD_LIMIT = 20 * 1024 * 1024;

    void upload(const std::shared_ptr<LocalFile>& file);

private:
    void onReply(Event& event);
    void fail(const QString& outcome, const QString& detail);
    void end(const QString& outcome);

    std::shared_ptr<Upload> _upload;  // while one is under way
};

}  // namespace aulivo
