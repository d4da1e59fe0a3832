/*
 * Carries the news of a conversion from the upload manager to its listeners in one class, where
 * the type decides whether the number or the document means anything.
 */
#pragma once

#include "runtime/event/EventClass.h"
#include "whiteboard/input/PreuploadDocumentData.h"

namespace aulivo {

/// How the conversion of a document goes.
class LiveWhiteboardUploadManagerEvent final : public EventClass<LiveWhiteboardUploadManagerEvent> {
public:
    static inline const QString WILL_UPLOAD_CONVERT_FILE = u"willUploadConvertFile"_s;
    // The manager sends fixed values as stages are reached: 20 once the upload has begun, 50 when
    // it is answered, 90 and 100 on success.
    static inline const QString DID_CHANGE_CONVERT_FILE_PROGRESS = u"didChangeConvertFileProgress"_s;  ///< per cent
    static inline const QString WILL_COMPLETE_CONVERT_FILE = u"willCompleteConvertFile"_s;             ///< the document
    static inline const QString DID_COMPLETE_CONVERT_FILE = u"didCompleteConvertFile"_s;
    static inline const QString DID_ERROR_CONVERT_FILE = u"didErrorConvertFile"_s;  ///< a code of DocumentConvertUtil
    static inline const QString DID_CANCELD_CONVERT_FILE = u"didCanceldConvertFile"_s;

    explicit LiveWhiteboardUploadManagerEvent(const QString& type, int value = -1,
                                              std::shared_ptr<PreuploadDocumentData> data = {})
        : EventClass(type, value), _data(std::move(data))
    {
    }

    // The manager fills this only for WILL_COMPLETE_CONVERT_FILE; with its other events it is
    // empty, so check it before use.
    [[nodiscard]] const std::shared_ptr<PreuploadDocumentData>& data() const { return _data; }

private:
    std::shared_ptr<PreuploadDocumentData> _data;
};

}  // namespace aulivo
