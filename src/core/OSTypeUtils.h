#pragma once

/// Which operating system the client runs on; decided at the first question.
namespace aulivo::OSTypeUtils {

[[nodiscard]] bool isiOS();
[[nodiscard]] bool isAndroid();
[[nodiscard]] bool isQnx();

// Nobody asks these yet
[[nodiscard]] bool isWindows();
[[nodiscard]] bool isMacOS();
[[nodiscard]] bool isLinux();

}  // namespace aulivo::OSTypeUtils
