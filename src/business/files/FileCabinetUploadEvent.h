#pragma once

#include "runtime/event/EventClass.h"
#include "runtime/http/LocalFile.h"

namespace aulivo {

/// An upload into the file cabinet begins, or ends in one of the outcomes.
class FileCabinetUploadEvent final : public EventClass<FileCabinetUploadEvent> {
public:
    static inline const QString WILL_UPLOAD = u"willUpload"_s;  ///< the value is the LocalFile

    static inline const QString SUCCESS = u"success"_s;
    static inline const QString IO_ERROR = u"io_error"_s;
    static inline const QString SECURITY_ERROR = u"security_error"_s;
    static inline const QString HTTP_ERROR = u"http_error"_s;
    static inline const QString PROGRAM_ERROR = u"program_error"_s;            ///< no file, or busy with another
    static inline const QString FILE_INVALID_ERROR = u"file_invalid_error"_s;  ///< the service refuses it

    using EventClass::EventClass;
};

}  // namespace aulivo
