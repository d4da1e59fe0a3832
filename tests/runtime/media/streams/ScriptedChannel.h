/*
 * Stands in for a connection, so that a stream can be tested without a network. Commands and data
 * become text in one list, in the order sent, and media messages go to another. The queries about
 * delay answer with whatever the test has put into the public fields.
 */
#pragma once

#include <QStringList>

#include "runtime/rtmp/MessageChannel.h"

namespace aulivo::testing {

/// A channel without a server: notes what is sent, and the test says what comes.
class ScriptedChannel final : public MessageChannel {
public:
    void sendCommand(const QString& name, const std::vector<Value>& arguments) override
    {
        commands += name + u"("_s + Value::list(arguments).toText() + u")"_s;
    }
    void sendData(const std::vector<Value>& values) override
    {
        commands += u"data("_s + Value::list(values).toText() + u")"_s;
    }
    void sendMedia(RtmpMessage::Type type, std::uint32_t timestamp, const QByteArray& body) override
    {
        // Kept even after close, as nothing here looks at _isOpen. The 0 fills a field for which
        // the call brings no value.
        media.push_back({type, 0, timestamp, body});
    }
    void sendBufferLength(std::uint32_t ms) override { bufferLength = ms; }
    void close() override { _isOpen = false; }
    [[nodiscard]] bool isOpen() const override { return _isOpen; }
    [[nodiscard]] double sendDelayMs() const override { return delayMs; }
    [[nodiscard]] double picturesWaitedMs() const override { return waitedMs; }
    [[nodiscard]] bool isStalled() const override { return false; }

    // The record carries the code alone, with no level or description.
    void status(const char* code) { onStatus(Value::record({{u"code"_s, code}})); }

    QStringList commands;
    std::vector<RtmpMessage> media;
    std::uint32_t bufferLength = 0;
    double delayMs = 0;   ///< of the network
    double waitedMs = 0;  ///< the pictures

private:
    bool _isOpen = true;
};

}  // namespace aulivo::testing
