/*
 * Runs one exchange at a time and turns its outcome into a kept body or an ErrorEvent.
 */
#include "runtime/http/HttpLoader.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpFault.h"

namespace aulivo {

void HttpLoader::load(const HttpRequest& request)
{
    // Being virtual, this also resets what a derived loader holds.
    close();
    _exchange.start(request, {this, &HttpLoader::onOutcome});
}

void HttpLoader::close()
{
    _exchange.abandon();
    _body.clear();
}

void HttpLoader::onOutcome(const HttpOutcome& outcome)
{
    if (outcome.kind != HttpOutcome::Kind::Complete) {
        // A 200 whose answer grew too long is Unusable; a 404, or silence with status 0, is
        // CouldNotBeHad.
        const bool isAnswered = outcome.status >= 200 && outcome.status < 300;
        dispatchEvent(make<ErrorEvent>(outcome.errorType(), outcome.errorText,
                                       isAnswered ? HttpFault::Unusable : HttpFault::CouldNotBeHad));
        return;
    }
    _body = outcome.body;
    received();
}

void HttpLoader::refuse(const QString& reason)
{
    // Cleared first, so listeners to the error find no body.
    _body.clear();
    dispatchEvent(make<ErrorEvent>(ErrorEvent::ioError, reason, HttpFault::Unusable));
}

}  // namespace aulivo
