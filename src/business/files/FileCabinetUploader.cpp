/*
 * Uploads one file at a time over HTTP and turns everything that can happen to it into a
 * FileCabinetUploadEvent. A call to upload() creates an Upload, whose events lead to onReply()
 * when the service answers and to fail() when the transfer breaks. Both ways finish in end(),
 * which frees the uploader for the next file. FILE_UPLOAD_LIMIT is not checked here; callers do
 * that first.
 */
#include "business/files/FileCabinetUploader.h"

#include "business/files/FileCabinetUploadEvent.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "runtime/encoding/PercentEncoding.h"
#include "runtime/encoding/XmlNode.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/Upload.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

using Told = FileCabinetUploadEvent;

// Both ids are percent-encoded, so that a character such as & in one of them can't start another
// parameter.
QString address()
{
    const auto define = LiveDefine::getInstance();
    return define->fileCabinetURL() + u"?mode=upload&seminar_id="_s + percent::encodeQuery(define->seminarId()) +
           u"&user_id="_s + percent::encodeQuery(define->publishID());
}

// A reply that can't be parsed gives the parser's message instead of a status. It differs from
// "1", so it counts as a refusal and its text reaches the log.
QString statusOf(const QString& reply)
{
    try {
        return XmlNode::parse(reply).child(u"status"_s).text();
    } catch (const Error& error) {
        return error.message();
    }
}

}  // namespace

void FileCabinetUploader::upload(const std::shared_ptr<LocalFile>& file)
{
    // This refusal is dispatched directly and not through end(), which would drop the upload that
    // is still under way.
    if (!file || _upload) {
        dispatchEvent(make<Told>(Told::PROGRAM_ERROR));
        return;
    }
    _upload = make<Upload>();
    _upload->addEventListener(Upload::progress, {this, [this](Event& event) { dispatchEvent(event.clone()); }});
    _upload->addEventListener(Upload::complete, {this, &FileCabinetUploader::onReply});
    _upload->addEventListener(Upload::httpStatus, {this, [this] { fail(Told::HTTP_ERROR, u"HTTP_ERROR"_s); }});
    _upload->addEventListener(ErrorEvent::ioError, {this, [this] { fail(Told::IO_ERROR, u"IO_ERROR"_s); }});
    _upload->addEventListener(ErrorEvent::securityError,
                              {this, [this] { fail(Told::SECURITY_ERROR, u"SECURITY_ERROR"_s); }});
    try {
        _upload->send(file, address());
    } catch (const Error&) {
        fail(Told::IO_ERROR, u"IO_ERROR"_s);  // the file has gone since it was checked
    }
}

void FileCabinetUploader::onReply(Event& event)
{
    const QString status = statusOf(event.value().toText());
    if (status == u"1")
        end(Told::SUCCESS);
    else
        fail(Told::FILE_INVALID_ERROR, status);
}

void FileCabinetUploader::fail(const QString& outcome, const QString& detail)
{
    ClientEventLogger::submit(LiveClientEventNames::WARNING_DOCUMENT_UPDATE_ERROR, detail);
    end(outcome);
}

void FileCabinetUploader::end(const QString& outcome)
{
    // Released before the outcome is told, so that a listener can call upload() again from within
    // its handler without getting PROGRAM_ERROR.
    _upload.reset();
    dispatchEvent(make<Told>(outcome));
}

}  // namespace aulivo
