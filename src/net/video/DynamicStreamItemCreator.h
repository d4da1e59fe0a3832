#pragma once

#include <QStringList>
#include <optional>

#include "net/video/DynamicStreamItem.h"

/// Under which names an encoder's picture is there for this user. Without a length: all bitrates of the present
/// presenter.
namespace aulivo::DynamicStreamItemCreator {

[[nodiscard]] DynamicStreamItem create(std::optional<int> length = {});  ///< throws Error before the first login
[[nodiscard]] QStringList getDynamicStreamNames(std::optional<int> length = {});  ///< lowest bitrate first

}  // namespace aulivo::DynamicStreamItemCreator
