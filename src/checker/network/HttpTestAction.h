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

    void run() { fetch(define().imageHttpUrl()); }
    void destroy() override;

private:
    void fetch(const QString& url);
    void fetched(const HttpRequestTesterEvent& result);
    void endTester();

    std::shared_ptr<HttpRequestTester> _tester;  // none once it has reported
    int _rank = CheckerUtil::RANK_NO_TEST;       // of the better one
    QStringList _lines;
};

}  // namespace aulivo
