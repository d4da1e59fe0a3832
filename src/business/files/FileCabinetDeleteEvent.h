#pragma once

#include "core/gateway/FileCabinetData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// How the deletion of files goes on.
class FileCabinetDeleteEvent final : public EventClass<FileCabinetDeleteEvent> {
public:
    static inline const QString ERROR = u"fileCabinetDeleteError"_s;                   ///< of one file
    static inline const QString ERROR_DELETING = u"fileCabinetDeleteErrorDeleting"_s;  ///< others are being deleted
    static inline const QString END = u"fileCabinetEnd"_s;

    explicit FileCabinetDeleteEvent(const QString& type, FileCabinetData errorFile = {})
        : EventClass(type), _errorFile(std::move(errorFile))
    {
    }

    [[nodiscard]] const FileCabinetData& errorFile() const { return _errorFile; }

private:
    FileCabinetData _errorFile;
};

}  // namespace aulivo
