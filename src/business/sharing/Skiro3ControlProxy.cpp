/*
 * Sends the host's wishes to the tool as named requests and turns failures into events. The
 * parameters of the last frame stay here after sending, because sharingKey() reads the stream's
 * name from them, also after stop().
 */
#include "business/sharing/Skiro3ControlProxy.h"

#include "business/sharing/Skiro3ConnectingParameterFactory.h"
#include "business/sharing/Skiro3ControlProxyErrorEvent.h"
#include "business/sharing/Skiro3ControlProxySendMessageErrorEvent.h"
#include "business/sharing/Skiro3ControlProxySendMessageEvent.h"
#include "core/DebugTrace.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

const QString showFrame = QStringLiteral("showCaptureFrame2");

}  // namespace

void Skiro3ControlProxy::initialize()
{
    LocalConnectionProxy::initialize();
    // Set after the base has been initialized, which would otherwise connect at once. So the
    // channel stays closed until connect() is called, and its Error reaches that caller.
    setConnectionName(OWN_CONNECTION);
    setResultHandler(showFrame, {this, &Skiro3ControlProxy::didShowCaptureFrame});
}

void Skiro3ControlProxy::showCaptureFrame(const CaptureFrame& frame)
{
    using Failed = Skiro3ControlProxyErrorEvent;
    try {
        // If this throws, the former parameters stay, and with them the former key.
        _parameters = Skiro3ConnectingParameterFactory::create(frame);
    } catch (const Error& error) {
        dispatchEvent(make<Failed>(Failed::DID_ERROR_CREATE_SHARING_SETTINGS, error.message(), error.id()));
        return;
    }
    sendMessage(showFrame, _parameters);
}

void Skiro3ControlProxy::didShowCaptureFrame(const Value& isShown)
{
    using Failed = Skiro3ControlProxyErrorEvent;
    // The tool answers under the name of the request; a value that isn't true means that it shows
    // no frame.
    if (!isShown.truth())
        dispatchEvent(make<Failed>(Failed::DID_ERROR_SHOW_CAPTURE_FRAME));
}

void Skiro3ControlProxy::stop()
{
    sendMessage(u"stopSharing"_s);
}

QString Skiro3ControlProxy::sharingKey() const
{
    return Skiro3ConnectingParameterFactory::streamNameIn(_parameters);
}

void Skiro3ControlProxy::sendMessage(const QString& method, const Arguments& arguments)
{
    try {
        send(TOOL_CONNECTION, method, arguments);
    } catch (const Error& error) {
        DebugTrace::sendLog(u"[Skiro3ControlProxy] "_s + method + u": "_s + error.message());
        dispatchEvent(make<Skiro3ControlProxySendMessageErrorEvent>(method));
        return;
    }
    // Tells that the message was handed to the channel, not that the tool has carried it out.
    dispatchEvent(make<Skiro3ControlProxySendMessageEvent>(method));
}

}  // namespace aulivo
