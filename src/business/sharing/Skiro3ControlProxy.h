#pragma once

#include "business/sharing/CaptureFrame.h"
#include "business/sharing/LocalConnectionProxy.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The line to the sharing tool, a program of its own that lets its user choose a part of the desktop and publishes it.
/// Dispatches the Skiro3ControlProxy…Events beside those of the channel.
class Skiro3ControlProxy final : public Singleton<Skiro3ControlProxy, LocalConnectionProxy> {
public:
    static inline const QString OWN_CONNECTION = u"_quazel.protocol.sharingLocalConnection.sharingUser"_s;
    static inline const QString TOOL_CONNECTION = u"_quazel.protocol.sharingLocalConnection.sharing"_s;

    using Singleton::Singleton;

    void showCaptureFrame(const CaptureFrame& frame);
    void stop();
    [[nodiscard]] QString sharingKey() const;  ///< the last frame's stream; empty before the first

protected:
    void initialize() override;

private:
    void sendMessage(const QString& method, const Arguments& arguments = {});
    void didShowCaptureFrame(const Value& isShown);

    Arguments _parameters;  // of the last frame
};

}  // namespace aulivo
