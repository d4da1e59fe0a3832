#pragma once

#include "runtime/http/PictureLoader.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Fetches one picture and dispatches one HttpRequestTesterEvent about it.
class HttpRequestTester final : public EventSource {
public:
    void tryLoadImage(const QString& url, int timeoutMsec);
    void destroy();  ///< nothing is reported after it

private:
    void loaded();
    void report(int rank, const QString& outcome);

    QString _imageUrl;
    std::int64_t _startTime = 0;
    std::shared_ptr<PictureLoader> _loader;
    std::shared_ptr<Timer> _connectTimeoutTimer;
};

}  // namespace aulivo
