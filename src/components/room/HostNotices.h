#pragma once

#include <memory>

namespace aulivo {
class MessageData;
}

/// What the hosts tell everybody, each in an alert that stays until it is read, also once its room has closed. Of those
/// that nobody reads only the latest stay, and none opens any more in what the user enters next.
namespace aulivo::HostNotices {

void show(const std::shared_ptr<const MessageData>& notice);

}  // namespace aulivo::HostNotices
