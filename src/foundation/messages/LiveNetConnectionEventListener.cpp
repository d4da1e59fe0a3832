/*
 * Registers a handler for each message that the table lists for its manager's connection, calls
 * and answers alike, and passes what arrives through report(), which makes an event or a log line
 * of it. The handlers are kept with their methods because destroy() needs the same pairs to take
 * them off again.
 */
#include "foundation/messages/LiveNetConnectionEventListener.h"

#include "core/DebugTrace.h"

namespace aulivo {

using remoteMessages::Message;

void LiveNetConnectionEventListener::initialize()
{
    // The handlers below capture references to the entries of this list, so it has to outlive
    // them; it is a static one.
    for (const Message& message : remoteMessages::callsOf(_manager->id())) {
        // Just the first argument counts; a call without arguments is read as an empty value.
        const CallHandler handler = {this, [this, &message](const ConnectionProxy::Arguments& arguments) {
                                         report(message, arguments.empty() ? Value() : arguments.front());
                                     }};
        _manager->addCallHandler(message.method, handler);
        _callHandlers.emplace_back(message.method, handler);
    }
    for (const Message& message : remoteMessages::resultsOf(_manager->id())) {
        const ResultHandler handler = {this, [this, &message](const ConnectionProxy::Answer& answer) {
                                           // A failed call becomes no event, so whoever waits for
                                           // the answer isn't told here.
                                           if (!answer.isError)
                                               report(message, answer.value);
                                       }};
        _manager->addResultHandler(message.method, handler);
        _resultHandlers.emplace_back(message.method, handler);
    }
}

void LiveNetConnectionEventListener::destroy()
{
    // The list is emptied before the loop, so a second destroy() finds nothing to remove.
    for (const auto& [method, handler] : std::exchange(_callHandlers, {}))
        _manager->removeCallHandler(method, handler);
    for (const auto& [method, handler] : std::exchange(_resultHandlers, {}))
        _manager->removeResultHandler(method, handler);
}

void LiveNetConnectionEventListener::report(const Message& message, const Value& data)
{
    if (message.eventType.isEmpty())
        DebugTrace::sendLog(u"[LiveNetConnectionEventListener] "_s + message.method, {data});
    else
        dispatchEvent(make<RemoteEvent>(message.eventType, message.read(data)));
}

}  // namespace aulivo
