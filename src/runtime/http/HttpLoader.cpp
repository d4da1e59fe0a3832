#include "runtime/http/HttpLoader.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"

namespace aulivo {

void HttpLoader::load(const HttpRequest& request)
{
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
        dispatchEvent(make<ErrorEvent>(outcome.errorType(), outcome.errorText));
        return;
    }
    try {
        accept(outcome.body);
    } catch (const Error& error) {
        dispatchEvent(make<ErrorEvent>(ErrorEvent::ioError, error.message()));
        return;
    }
    _body = outcome.body;
    dispatchEvent(complete);
}

}  // namespace aulivo
