#pragma once

#include "business/sharing/CaptureFrame.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// What the sharing tool must know to publish a desktop into this seminar: how to encode it, and with which arguments
/// to connect to the center server. Each time the stream gets a new name.
struct Skiro3ConnectingParameterFactory {
    /// [publish settings, connect arguments]. Throws Error without a connection to the center server.
    [[nodiscard]] static std::vector<Value> create(const CaptureFrame& frame);
    [[nodiscard]] static QString streamNameIn(const std::vector<Value>& parameters);  ///< empty for none
};

}  // namespace aulivo
