/*
 * Times the loading of one picture: completion, load error and timeout all lead to `report`, which
 * cleans up before it dispatches, so that the first of them settles the result and the others stay
 * silent.
 */
#include "checker/network/HttpRequestTester.h"

#include "checker/CheckerUtil.h"
#include "checker/network/HttpRequestTesterEvent.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void HttpRequestTester::tryLoadImage(const QString& url, int timeoutMsec)
{
    _imageUrl = url;
    _startTime = clock::uptimeMs();
    _loader = make<PictureLoader>();
    _loader->addEventListener(HttpLoader::complete, {this, &HttpRequestTester::loaded});
    // A certificate that isn't trusted is a securityError
    _loader->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, [this] { report(CheckerUtil::RANK_NG, CheckerUtil::CAUSE_RECEIVE_FAILED); }});
    _connectTimeoutTimer = make<Timer>(timeoutMsec, 1);
    _connectTimeoutTimer->addEventListener(
        Timer::timerComplete, {this, [this] { report(CheckerUtil::RANK_NG, CheckerUtil::CAUSE_TIMEOUT); }});
    // What can end the attempt is in place before the load begins, and the time limit covers the
    // whole of it.
    _connectTimeoutTimer->start();
    _loader->load({.url = url});
}

void HttpRequestTester::loaded()
{
    report(CheckerUtil::RANK_GOOD, QString::number(clock::uptimeMs() - _startTime) + CheckerUtil::MSEC_STRING);
}

void HttpRequestTester::report(int rank, const QString& outcome)
{
    destroy();
    // An https address gives HTTPS, which labels the line in the report.
    const QString scheme = _imageUrl.section(u"://"_s, 0, 0).toUpper();
    dispatchEvent(make<HttpRequestTesterEvent>(HttpRequestTesterEvent::DID_FINISHED_HTTP_REQUEST_TEST, rank,
                                               CheckerUtil::getDetailedLabelWithCause(scheme, outcome)));
}

void HttpRequestTester::destroy()
{
    // No timer exists before the first `tryLoadImage`, and the loader is dropped before it is
    // closed, so this may be called early or twice: `report` calls it, then `HttpTestAction` does.
    if (_connectTimeoutTimer)
        _connectTimeoutTimer->stop();
    if (const auto loader = std::exchange(_loader, nullptr))
        loader->close();
}

}  // namespace aulivo
