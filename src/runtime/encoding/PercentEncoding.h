#pragma once

#include <QString>

/// Texts as parts of addresses: UTF-8, what is not kept becomes "%" and two upper-case digits.
namespace aulivo::percent {

[[nodiscard]] QString encodeQuery(const QString& text);       ///< keeps letters, digits and - . _ ~
[[nodiscard]] QString encodeStreamName(const QString& text);  ///< keeps letters, digits and @ * _ + - . /

}  // namespace aulivo::percent
