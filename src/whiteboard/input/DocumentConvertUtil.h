#pragma once

#include "runtime/http/LocalFile.h"

namespace aulivo {

/// Which files can become pages of the whiteboard, and what else may be wrong with them.
struct DocumentConvertUtil {
    // Of the check before the upload
    enum Check : int {
        VALID_FILE = 100,
        ERROR_FILE_TYPE = 200,
        ERROR_FILE_SIZE = 300,
        ERROR_FILE_NOT_FOUND = 400,
    };
    // Of the converter
    enum Result : int {
        DOC_SUCCESS_CODE = 1,
        DOC_FILE_MOVE_ERROR = -1,
        DOC_FILE_SIZE_ERROR = -2,
        DOC_FILE_PAGE_ERROR = -3,
        DOC_TIMEOUT_ERROR = -20,
        DOC_INVALID_FILE_TYPE_ERROR_104 = -104,
        DOC_BUSY_ERROR = -200,
        DOC_APP_ERROR = -1200,  ///< also: its answer makes no pages
        CORE_API_ERROR = -1300,
        DOC_VIRUS_ERROR = -2100,
        SESSION_ERROR = -9999,  ///< the file didn't reach it
    };
    static constexpr qint64 IMAGE_UPLOAD_LIMIT_SIZE = 5 * 1024 * 1024;
    static constexpr qint64 DOCUMENT_UPLOAD_LIMIT = 20 * 1024 * 1024;

    [[nodiscard]] static Check validateFile(const LocalFile& file);
};

}  // namespace aulivo
