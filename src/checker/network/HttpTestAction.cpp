#include "checker/network/HttpTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/HttpRequestTester.h"
#include "checker/network/HttpRequestTesterEvent.h"
#include "core/DebugTrace.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void HttpTestAction::fetch(const QString& url, Finished finished)
{
    _tester = make<HttpRequestTester>();
    _tester->addEventListener(HttpRequestTesterEvent::DID_FINISHED_HTTP_REQUEST_TEST, {this, finished});
    const QString now = QString::number(static_cast<qint64>(clock::epochMs()));  // keeps caches from answering
    _tester->tryLoadImage(url + u"?time="_s + now, TIME_OUT_DURATION);
}

void HttpTestAction::httpFinished(const HttpRequestTesterEvent& result)
{
    endTester();
    _httpRank = result.rankCode();
    _httpLine = result.description();
    fetch(define().imageHttpsUrl(), &HttpTestAction::httpsFinished);
}

void HttpTestAction::httpsFinished(const HttpRequestTesterEvent& result)
{
    endTester();
    const QStringList lines = {_httpLine, result.description()};
    DebugTrace::sendLog(u"[HttpTestAction] finished\n\t"_s + lines.join(u"\n\t"_s));
    const int rank = std::max(_httpRank, result.rankCode());
    dispatchEvent(
        make<ConnectTesterActionEvent>(ConnectTesterActionEvent::DID_FINISH_HTTP_CONNECT_TEST, rank,
                                       CheckerUtil::getSummaryStrFromRank(CheckerUtil::HTTP_PREFIX, rank),
                                       CheckerUtil::getDetailedStrFromPrefix(CheckerUtil::HTTP_PREFIX, lines)));
}

void HttpTestAction::endTester()
{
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
