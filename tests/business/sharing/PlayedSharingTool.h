/*
 * Stands in for the sharing tool at its end of the local connection, so that a test can send its
 * messages and see the orders it gets. Orders are recorded and answered as they arrive, while
 * messages wait for the client's reply.
 */
#pragma once

#include <gtest/gtest.h>

#include "business/sharing/Skiro3ControlProxy.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// Plays the sharing tool by hand.
class PlayedSharingTool {
public:
    PlayedSharingTool()
    {
        // A message needs a handler here for its reply to be counted; says would wait in vain for
        // any other.
        for (const auto* message : {"ping", "sharingStatus"})
            _tool->setResultHandler(message, LocalConnectionProxy::ResultHandler([this](const Value&) { ++_answers; }));
        for (const auto* order : {"showCaptureFrame2", "stopSharing"}) {
            const auto obey = [this, order](const std::vector<Value>& arguments) {
                orders.append(order);
                frame = arguments;
                return Value(showsFrame);
            };
            // The handlers hold a pointer to this object, so it has to stay where it was
            // constructed.
            _tool->setLocalConnectionMethod(order, LocalConnectionProxy::Method(obey));
        }
    }

    /// True once the client has heard it.
    bool says(const QString& message, const Value& argument = {})
    {
        // Counted before sending, so replies to earlier messages don't pass for this one.
        const int before = _answers;
        _tool->send(Skiro3ControlProxy::OWN_CONNECTION, message, {argument});
        return waitFor([&] { return _answers > before; });
    }
    bool reports(const QString& status) { return says("sharingStatus", status); }

    QStringList orders;
    std::vector<Value> frame;  ///< what came with the last order
    // The answer given to either order; false plays a tool that couldn't create its frame.
    bool showsFrame = true;

private:
    std::shared_ptr<LocalConnectionProxy> _tool = make<LocalConnectionProxy>(Skiro3ControlProxy::TOOL_CONNECTION);
    int _answers = 0;
};

}  // namespace aulivo::testing
