#pragma once

#include "runtime/encoding/XmlNode.h"
#include "runtime/http/HttpLoader.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// One HTTP request whose answer is an XML document. Each run ends in one XMLRequestActionEvent unless it is stopped;
/// the first outcome counts. It may be run again, also from inside its own result.
class XMLRequestAction : public EventSource {
public:
    static constexpr int DEFAULT_TIMEOUT_MS = 30000;

    explicit XMLRequestAction(int timeoutMs = -1);  ///< -1: the default; 0 and less: none

    virtual void run(const HttpRequest& request);
    void forceStop();  ///< ends the run without an event

protected:
    void initialize() override;

private:
    void onComplete();
    void finish(const QString& reason, const XmlNode& xml = {});
    void release();

    std::shared_ptr<Timer> _timeoutTimer;  // none: waits without limit
    std::shared_ptr<HttpLoader> _loader;   // while a run is under way
};

}  // namespace aulivo
