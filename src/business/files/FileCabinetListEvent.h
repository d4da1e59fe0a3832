/*
 * Hands listeners the seminar's files as one complete list.
 */
#pragma once

#include <vector>

#include "core/gateway/FileCabinetData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The files of the seminar have changed.
class FileCabinetListEvent final : public EventClass<FileCabinetListEvent> {
public:
    using List = std::vector<FileCabinetData>;

    static inline const QString DID_UPDATE_FILE_CABINET_LIST = u"didUpdateFileCabinetList"_s;

    // The list is taken by value and moved in, so later changes to the sender's list don't reach
    // the event.
    FileCabinetListEvent(const QString& type, List fileList) : EventClass(type), _fileList(std::move(fileList)) {}

    // The reference is valid only while the event lives; copy the list to keep it longer.
    [[nodiscard]] const List& fileList() const { return _fileList; }

private:
    List _fileList;
};

}  // namespace aulivo
