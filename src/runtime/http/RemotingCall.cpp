/*
 * Posts one method call to a gateway and turns the outcome into one event. send() gives the call a
 * response name, and answerIn() finds the answer by the targets built from it. A failed exchange
 * and an unreadable reply both end as an ErrorEvent.
 */
#include "runtime/http/RemotingCall.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/http/RemotingPacket.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// One fixed name is enough, since each packet sent carries a single call.
const QString responseName = QStringLiteral("/1");
const QString resultTarget = QStringLiteral("/1/onResult");
const QString faultTarget = QStringLiteral("/1/onStatus");

std::shared_ptr<Event> answerIn(const QByteArray& packet)
{
    // Messages with other targets are skipped, and the first that fits decides.
    for (const RemotingMessage& message : RemotingPacket::fromBytes(packet).messages) {
        if (message.target == resultTarget)
            return make<Event>(RemotingCall::result, message.content);
        if (message.target == faultTarget)
            return make<Event>(RemotingCall::fault, message.content);
    }
    throw Error(QStringLiteral("The gateway's packet holds no answer to the call"));
}

}  // namespace

void RemotingCall::send(const QString& gatewayUrl, const QString& method, std::vector<Value> arguments)
{
    const RemotingPacket packet{{{method, responseName, Value::list(std::move(arguments))}}};
    HttpRequest request{.url = gatewayUrl, .method = HttpRequest::Method::Post};
    request.body = packet.toBytes();
    request.contentType = RemotingPacket::contentType;
    _exchange.start(request, {this, &RemotingCall::onOutcome});
}

QString RemotingCall::reasonOf(const Value& fault)
{
    // Gateways differ in how they name these
    for (const char* key : {"faultDetail", "details", "faultCode", "code"}) {
        // Keys are tried in order, details before codes. A value that doesn't count as true is
        // passed over, so a later key can still give the reason.
        const Value reason = fault[key];
        if (reason.truth())
            return reason.toText();
    }
    return {};
}

void RemotingCall::onOutcome(const HttpOutcome& outcome)
{
    if (outcome.kind != HttpOutcome::Kind::Complete) {
        dispatchEvent(make<ErrorEvent>(outcome.errorType(), outcome.errorText));
        return;
    }
    // Dispatched only after the try block, so that the catch covers the reading of the packet and
    // not what listeners do.
    std::shared_ptr<Event> answer;
    try {
        answer = answerIn(outcome.body);
    } catch (const Error& error) {
        answer = make<ErrorEvent>(ErrorEvent::ioError, error.message());
    }
    dispatchEvent(answer);
}

}  // namespace aulivo
