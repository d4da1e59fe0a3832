/*
 * Fetches the picture by http and then by https, each with a tester of its own, and reports the
 * better rank with the lines of both.
 */
#include "checker/network/HttpTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/HttpRequestTester.h"
#include "checker/network/HttpRequestTesterEvent.h"
#include "core/DebugTrace.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void HttpTestAction::fetch(const QString& url)
{
    _tester = make<HttpRequestTester>();
    _tester->addEventListener(HttpRequestTesterEvent::DID_FINISHED_HTTP_REQUEST_TEST, {this, &HttpTestAction::fetched});
    const QString now = QString::number(static_cast<qint64>(clock::epochMs()));  // keeps caches from answering
    _tester->tryLoadImage(url + u"?time="_s + now, TIME_OUT_DURATION);
}

void HttpTestAction::fetched(const HttpRequestTesterEvent& result)
{
    endTester();
    // Ranks grow with quality: http failing and https arriving gives RANK_GOOD.
    _rank = std::max(_rank, result.rankCode());
    _lines.append(result.description());
    // One line means that just http has been tried; the second fetch begins whether or not the
    // first succeeded.
    if (_lines.size() == 1)
        return fetch(define().imageHttpsUrl());
    DebugTrace::sendLog(u"[HttpTestAction] finished\n\t"_s + _lines.join(u"\n\t"_s));
    finishWith(ConnectTesterActionEvent::DID_FINISH_HTTP_CONNECT_TEST, CheckerUtil::HTTP_PREFIX, _rank, _lines);
}

void HttpTestAction::endTester()
{
    // Already empty when `finishWith` gets here by way of `destroy`, as `fetched` has ended the
    // tester before.
    const auto tester = std::exchange(_tester, nullptr);
    if (!tester)
        return;
    tester->removeEventListenersOf(this);
    tester->destroy();
}

void HttpTestAction::destroy()
{
    endTester();
    CheckerCommonTestAction::destroy();
}

}  // namespace aulivo
