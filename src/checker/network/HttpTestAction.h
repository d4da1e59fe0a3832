#pragma once

#include "checker/network/CheckerCommonTestAction.h"

namespace aulivo {

class HttpRequestTester;
class HttpRequestTesterEvent;

/// Tries whether pictures arrive over http, then whether they do over https. One of both is good enough.
class HttpTestAction final : public CheckerCommonTestAction {
public:
    static constexpr int TIME_OUT_DURATION = 2000;  ///< milliseconds, for each
    static constexpr int MAX_CHECK_DURATION_SEC = 2 * TIME_OUT_DURATION / 1000;

    void run() { fetch(define().imageHttpUrl(), &HttpTestAction::httpFinished); }
    void destroy() override;

private:
    using Finished = void (HttpTestAction::*)(const HttpRequestTesterEvent& result);

    void fetch(const QString& url, Finished finished);
    void httpFinished(const HttpRequestTesterEvent& result);
    void httpsFinished(const HttpRequestTesterEvent& result);
    void endTester();

    std::shared_ptr<HttpRequestTester> _tester;  // none once it has reported
    int _httpRank = CheckerUtil::RANK_NO_TEST;
    QString _httpLine;
};

}  // namespace aulivo
