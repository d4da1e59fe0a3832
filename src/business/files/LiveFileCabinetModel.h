#pragma once

#include <set>

#include "business/LiveRoomModel.h"
#include "business/files/FileCabinetListEvent.h"
#include "runtime/http/LocalFile.h"

namespace aulivo {

class AMFDeleteCabinetFileAction;
class FileCabinetUploader;
class RemoteEvent;

/// The files that a live seminar offers. Uploads and deletes them; the list changes when the server says so. Dispatches
/// FileCabinetListEvents, FileCabinetUploadEvents, FileCabinetDeleteEvents and the "progress" of uploads. No screen
/// shows the files yet.
class LiveFileCabinetModel final : public LiveRoomModel<LiveFileCabinetModel> {
public:
    using List = FileCabinetListEvent::List;

    enum Check : int { VALID_FILE = 100, ERROR_FILE_SIZE = 200, ERROR_FILE_NOT_FOUND = 300 };

    using LiveRoomModel::LiveRoomModel;

    [[nodiscard]] const List& files() const { return _files; }

    [[nodiscard]] static Check validateFile(const std::shared_ptr<LocalFile>& file);
    Check uploadFile(const std::shared_ptr<LocalFile>& file);  ///< only a valid one is sent

    void deleteFiles(const std::vector<int>& indexes);  ///< one after the other; ends in "fileCabinetEnd"

    void destroy() override;

protected:
    void initialize() override;

private:
    void onNewFile(RemoteEvent& event);
    void onDeletedFile(RemoteEvent& event);
    void tellList();
    void passOutcomeOn(Event& event);
    void deleteNext();
    void onDeleted();
    void onNotDeleted();
    [[nodiscard]] int indexOf(const FileCabinetData& file) const;  ///< -1: it is gone

    List _files;
    std::set<std::shared_ptr<FileCabinetUploader>> _uploads;
    std::shared_ptr<AMFDeleteCabinetFileAction> _deletion;
    bool _isDeleting = false;
    List _toDelete;  // the next one last. Files, as others may shift their places meanwhile
};

}  // namespace aulivo
