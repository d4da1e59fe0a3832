/*
 * Runs one HTTP request at a time and reports its end as one event. run arms the timer and a fresh
 * loader; whichever outcome comes first goes through finish, which clears the run before it
 * dispatches.
 */
#include "core/gateway/XMLRequestAction.h"

#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"

namespace aulivo {

XMLRequestAction::XMLRequestAction(int timeoutMs)
{
    // -1 gives 30000 ms; 0 or -5 leaves the timer unset, so the run waits without limit.
    const int limit = timeoutMs == -1 ? DEFAULT_TIMEOUT_MS : timeoutMs;
    if (limit > 0)
        _timeoutTimer = make<Timer>(limit, 1);
}

void XMLRequestAction::initialize()
{
    if (_timeoutTimer)
        _timeoutTimer->addEventListener(Timer::timerComplete,
                                        {this, [this] { finish(XMLRequestReasonType::TIMEOUT_ERROR); }});
}

void XMLRequestAction::run(const HttpRequest& request)
{
    // Ends a run still under way without an event, so its late answer cannot pass for this one's.
    release();
    if (_timeoutTimer)
        _timeoutTimer->start();
    _loader = make<HttpLoader>();
    _loader->addEventListener(HttpLoader::complete, {this, &XMLRequestAction::onComplete});
    _loader->addEventListener(ErrorEvent::ioError, {this, [this] { finish(XMLRequestReasonType::IO_ERROR); }});
    _loader->addEventListener(ErrorEvent::securityError,
                              {this, [this] { finish(XMLRequestReasonType::SECURITY_ERROR); }});
    _loader->load(request);
}

void XMLRequestAction::forceStop()
{
    release();
}

void XMLRequestAction::onComplete()
{
    XmlNode document;
    try {
        document = XmlNode::parse(_loader->text());
    } catch (const Error&) {
        finish(XMLRequestReasonType::XML_ERROR);
        // Without this return a second event, SUCCESS with an empty document, would follow.
        return;
    }
    finish(XMLRequestReasonType::SUCCESS, document);
}

void XMLRequestAction::finish(const QString& reason, const XmlNode& xml)
{
    // Must precede the dispatch: a listener may call run again, and a later release would close
    // that new loader.
    release();
    dispatchEvent(make<XMLRequestActionEvent>(reason, xml));
}

void XMLRequestAction::release()
{
    // Emptying _loader first makes a nested release harmless, and listeners go before close so
    // that closing reports nothing.
    if (const auto loader = std::exchange(_loader, nullptr)) {
        loader->removeEventListenersOf(this);
        loader->close();
    }
    if (_timeoutTimer)
        _timeoutTimer->reset();
}

}  // namespace aulivo
