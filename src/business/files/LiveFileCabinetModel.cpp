/*
 * Keeps the list of the seminar's files and runs uploads and deletions on it. The list starts with
 * the files in LiveDefine and afterwards changes only by the remote events for a new or a deleted
 * file, not by the outcome of an upload or deletion made here. Each upload has its own
 * FileCabinetUploader, held in _uploads until its outcome is passed on. Deletions share one action
 * and run one by one: deleteNext() starts a call, and onDeleted() or onNotDeleted() takes the file
 * off _toDelete and calls deleteNext() again.
 */
#include "business/files/LiveFileCabinetModel.h"

#include "business/files/FileCabinetDeleteEvent.h"
#include "business/files/FileCabinetUploadEvent.h"
#include "business/files/FileCabinetUploader.h"
#include "core/gateway/AMFDeleteCabinetFileAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/settings/LiveDefine.h"
#include "data/wire.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/http/Upload.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

FileCabinetData read(const Value& file)
{
    return {wire::text(file["name"]), wire::text(file["file"]), wire::text(file["key"])};
}

}  // namespace

void LiveFileCabinetModel::initialize()
{
    ComponentModel::initialize();
    const Value files = LiveDefine::getInstance()->uploadedFilecabinetFiles();
    // Fills the list without an event; whoever needs the first state reads files().
    for (const Value& file : files.items())
        _files.push_back(read(file));
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::UPDATE_FILE_CABINET, {this, &LiveFileCabinetModel::onNewFile});
    dispatcher->addEventListener(RemoteEvent::DELETE_FILE, {this, &LiveFileCabinetModel::onDeletedFile});

    _deletion = make<AMFDeleteCabinetFileAction>();
    _deletion->addEventListener(AMFGetResultEvent::SUCCESS, {this, &LiveFileCabinetModel::onDeleted});
    _deletion->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                                {this, &LiveFileCabinetModel::onNotDeleted});
}

void LiveFileCabinetModel::destroy()
{
    _uploads.clear();
    LiveRoomModel::destroy();
}

// The list

void LiveFileCabinetModel::tellList()
{
    dispatchEvent(make<FileCabinetListEvent>(FileCabinetListEvent::DID_UPDATE_FILE_CABINET_LIST, _files));
}

void LiveFileCabinetModel::onNewFile(RemoteEvent& event)
{
    _files.push_back(read(event.value()));
    tellList();
}

void LiveFileCabinetModel::onDeletedFile(RemoteEvent& event)
{
    // The value is a place in the list, not a key. The test is written in the negative so that NaN
    // is turned away as well. With 3 files, 2 removes the last one, while 3 and -1 change nothing
    // and tell nobody.
    const double index = event.value().toNumber();
    if (!(index >= 0 && index < static_cast<double>(_files.size())))
        return;
    _files.erase(_files.begin() + static_cast<int>(index));
    tellList();
}

// Uploads

LiveFileCabinetModel::Check LiveFileCabinetModel::validateFile(const std::shared_ptr<LocalFile>& file)
{
    if (!file)
        return ERROR_FILE_NOT_FOUND;
    try {
        // The limit itself is still allowed: 20971520 bytes are valid, 20971521 are
        // ERROR_FILE_SIZE. Asking for the size may throw, which counts as a file that is not
        // there.
        return file->size() > FileCabinetUploader::FILE_UPLOAD_LIMIT ? ERROR_FILE_SIZE : VALID_FILE;
    } catch (const Error&) {
        return ERROR_FILE_NOT_FOUND;
    }
}

// VALID_FILE only means that the upload was begun; how it ends comes as an event. A file that
// fails the check causes no event at all, just the returned code.
LiveFileCabinetModel::Check LiveFileCabinetModel::uploadFile(const std::shared_ptr<LocalFile>& file)
{
    using Told = FileCabinetUploadEvent;
    if (const Check check = validateFile(file); check != VALID_FILE)
        return check;
    dispatchEvent(make<Told>(Told::WILL_UPLOAD, file));
    const auto uploader = make<FileCabinetUploader>();
    // Stored and given its listeners before upload() is called, since that can fail at once and
    // then runs passOutcomeOn() before it returns. Several uploads may run side by side, as each
    // has an uploader of its own.
    _uploads.insert(uploader);
    uploader->addEventListener(Upload::progress, {this, [this](Event& event) { dispatchEvent(event.clone()); }});
    uploader->addEventListener({Told::SUCCESS, Told::IO_ERROR, Told::SECURITY_ERROR, Told::HTTP_ERROR,
                                Told::PROGRAM_ERROR, Told::FILE_INVALID_ERROR},
                               {this, &LiveFileCabinetModel::passOutcomeOn});
    uploader->upload(file);
    return VALID_FILE;
}

void LiveFileCabinetModel::passOutcomeOn(Event& event)
{
    dispatchEvent(event.clone());
    // One outcome ends an uploader's work, so it is let go here; the others in the set carry on.
    std::erase_if(_uploads, [&](const auto& uploader) { return uploader == event.target(); });
}

// Deletion

void LiveFileCabinetModel::deleteFiles(const std::vector<int>& indexes)
{
    // A deletion already running is not disturbed, and the new indexes are not queued.
    if (_isDeleting) {
        dispatchEvent(make<FileCabinetDeleteEvent>(FileCabinetDeleteEvent::ERROR_DELETING));
        return;
    }
    _isDeleting = true;
    _toDelete.clear();
    // The set sorts the indexes and drops duplicates. With 4 files, {2, 0, 2, 9} becomes 0 and 2:
    // 9 is out of range, and file 2 goes first because deleteNext() works from the back.
    for (const int index : std::set<int>(indexes.begin(), indexes.end())) {
        if (index >= 0 && index < static_cast<int>(_files.size()))
            _toDelete.push_back(_files[index]);
    }
    deleteNext();
}

void LiveFileCabinetModel::deleteNext()
{
    // Files that have left the list since they were chosen are skipped without a call or an event.
    // An empty queue also ends here, so deleteFiles() with no usable index tells END at once.
    while (!_toDelete.empty() && indexOf(_toDelete.back()) < 0)
        _toDelete.pop_back();
    if (_toDelete.empty()) {
        _isDeleting = false;
        dispatchEvent(make<FileCabinetDeleteEvent>(FileCabinetDeleteEvent::END));
        return;
    }
    const auto define = LiveDefine::getInstance();
    _deletion->doAMF(define->amfURL, define->publicKey(), _toDelete.back(), define->isRehearsal());
}

void LiveFileCabinetModel::onDeleted()
{
    // The place is looked up only now, since the list may have shifted during the call. If the
    // file has already left the list, there is no index to send to the others.
    const int index = indexOf(_toDelete.back());
    _toDelete.pop_back();
    if (index >= 0)
        tellCenter(u"sendDelete"_s, {index});
    deleteNext();
}

void LiveFileCabinetModel::onNotDeleted()
{
    // Copied before pop_back() destroys the element. One failure doesn't stop the rest; END still
    // follows after the last file.
    const FileCabinetData file = _toDelete.back();
    _toDelete.pop_back();
    dispatchEvent(make<FileCabinetDeleteEvent>(FileCabinetDeleteEvent::ERROR, file));
    deleteNext();
}

int LiveFileCabinetModel::indexOf(const FileCabinetData& file) const
{
    const auto known = std::ranges::find(_files, file.key, &FileCabinetData::key);
    return known == _files.end() ? -1 : static_cast<int>(known - _files.begin());
}

}  // namespace aulivo
