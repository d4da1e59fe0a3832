#pragma once

#include "runtime/value/Value.h"

/// The record with which a viewer logs in to the streaming server of a recording.
namespace aulivo::OndemandLoginArgument {

[[nodiscard]] Value createWith(const QString& viewerName);  ///< as entered, or empty

}  // namespace aulivo::OndemandLoginArgument
