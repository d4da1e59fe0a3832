/*
 * Takes one file at a time through check, upload and conversion, and reports the stages as events.
 * The file held in the manager marks a job as under way: it is set once the check has passed, and
 * cleared by completion, failure, cancelling or destruction. The reply to the upload doesn't end
 * the job. The result comes separately, as a remote event from the dispatcher, and either
 * completes the job or fails it.
 */
#include "whiteboard/input/LiveWhiteboardUploadManager.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "core/StringUtil.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "data/whiteboard/DocumentUploadData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/encoding/PercentEncoding.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "runtime/time/Clock.h"
#include "runtime/value/Numbers.h"
#include "whiteboard/input/DocumentConvertUtil.h"
#include "whiteboard/input/LiveWhiteboardUploadManagerEvent.h"

namespace aulivo {
namespace {

using Told = LiveWhiteboardUploadManagerEvent;

QString uploadAddress(const QString& convertId)
{
    using percent::encodeQuery;
    const auto settings = LiveDefine::getInstance();
    return u"%1?mode=upload&seminar_id=%2&user_id=%3&convert_id=%4"_s.arg(
        settings->uploadDocumentURL(), encodeQuery(settings->seminarId()), encodeQuery(settings->publishID()),
        encodeQuery(convertId));
}

}  // namespace

void LiveWhiteboardUploadManager::initialize()
{
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::COMPLETE_CONVERT_DOCUMENT,
                                                               {this, &LiveWhiteboardUploadManager::onConverted});
}

void LiveWhiteboardUploadManager::destroy()
{
    clearState();
    stopListening();
    forget();
}

void LiveWhiteboardUploadManager::requestConvertDocument(const std::shared_ptr<LocalFile>& file)
{
    const auto settings = LiveDefine::getInstance();
    if (_convertingFileReferrence || !settings)
        return;
    // The check comes before any state is set, so a refused file leaves the manager free for the
    // next request.
    if (const int check = DocumentConvertUtil::validateFile(*file); check != DocumentConvertUtil::VALID_FILE) {
        tell(Told::DID_ERROR_CONVERT_FILE, check);
        ClientEventLogger::submit(LiveClientEventNames::WARNING_WB_DOCUMENT_CONVERT_ERROR_AT_LOCAL, check);
        return;
    }
    ClientEventLogger::submit(
        StringUtil::substitute(LiveClientEventNames::WB_DOCUMENT_UPLOAD_REQUEST, {file->name(), file->size()}));
    _convertingFileReferrence = file;
    // The user's id followed by the time in whole milliseconds, so that one user's uploads at
    // different times can be told apart. The upload address carries it, and cancelling names the
    // job by it.
    _currentConvertId = settings->publishID() + numbers::toText(std::floor(clock::epochMs()));
    _upload = make<Upload>();
    _upload->addEventListener(Upload::complete, {this, &LiveWhiteboardUploadManager::onReplied});
    _upload->addEventListener({Upload::httpStatus, ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, &LiveWhiteboardUploadManager::onUploadFailed});
    try {
        _upload->send(file, uploadAddress(_currentConvertId));
    } catch (const Error&) {
        onUploadFailed();  // the file has gone since it was checked
        // onUploadFailed has already told of the error and cleared the state; going on would
        // announce an upload that is over.
        return;
    }
    tell(Told::WILL_UPLOAD_CONVERT_FILE);
    tell(Told::DID_CHANGE_CONVERT_FILE_PROGRESS, 20);
}

void LiveWhiteboardUploadManager::requestCancelConvertDocument()
{
    // Copied first, because clearState empties the id that the server is told below.
    const QString convertId = _currentConvertId;
    clearState();
    tell(Told::DID_CANCELD_CONVERT_FILE);
    // Without a job the id is empty: listeners still hear of the cancelling, but the server gets
    // no call.
    if (!convertId.isEmpty())
        tellCenter(u"onCancelConvertDocument"_s, {convertId});
}

void LiveWhiteboardUploadManager::onReplied()
{
    // Only the upload is released. The file must stay, since onConverted takes a result only while
    // it is held and needs its name for the document.
    _upload.reset();
    tell(Told::DID_CHANGE_CONVERT_FILE_PROGRESS, 50);
}

void LiveWhiteboardUploadManager::onUploadFailed()
{
    fail(DocumentConvertUtil::SESSION_ERROR);
}

/// The result doesn't say whose it is: it is taken for that of the present file.
void LiveWhiteboardUploadManager::onConverted(RemoteEvent& event)
{
    const auto result = event.record<DocumentUploadData>();
    // A result that arrives after a cancel or a failure finds no file and is ignored.
    if (!_convertingFileReferrence || !result)
        return;
    if (result->code != DocumentConvertUtil::DOC_SUCCESS_CODE)
        fail(result->code);
    else if (const auto document = PreuploadDocumentData::create(*result, _convertingFileReferrence->name()))
        complete(document);
    else
        fail(DocumentConvertUtil::DOC_APP_ERROR);
}

void LiveWhiteboardUploadManager::complete(const std::shared_ptr<PreuploadDocumentData>& document)
{
    tell(Told::DID_CHANGE_CONVERT_FILE_PROGRESS, 90);
    tell(Told::WILL_COMPLETE_CONVERT_FILE, -1, document);
    tell(Told::DID_CHANGE_CONVERT_FILE_PROGRESS, 100);
    tell(Told::DID_COMPLETE_CONVERT_FILE);
    // Comes last, so that listeners to the events above can still read uploadingFile. A new
    // request made from inside one of them is turned down for the same reason.
    clearState();
}

void LiveWhiteboardUploadManager::fail(int code)
{
    ClientEventLogger::submit(LiveClientEventNames::WARNING_WB_DOCUMENT_CONVERT_ERROR, code);
    tell(Told::DID_ERROR_CONVERT_FILE, code);
    clearState();
}

void LiveWhiteboardUploadManager::tell(const QString& type, int value,
                                       const std::shared_ptr<PreuploadDocumentData>& document)
{
    dispatchEvent(make<Told>(type, value, document));
}

void LiveWhiteboardUploadManager::clearState()
{
    _convertingFileReferrence.reset();
    _upload.reset();
    _currentConvertId.clear();
}

}  // namespace aulivo
