#pragma once

#include <optional>

#include "account/contents/QidContentsType.h"
#include "runtime/encoding/XmlNode.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// A content of the account, as the portal lists it.
class QidContentsData final : public Object {
public:
    /// None when the portal's element doesn't tell its period.
    [[nodiscard]] static std::shared_ptr<QidContentsData> create(const XmlNode& xml);

    QString contentsId;  ///< on the portal
    QString publicKey;   ///< on the gateway
    QString title;
    QString description;
    QString type;                      ///< a `QidContentsType`
    QString status;                    ///< a `QidContentsType`, at the time of the list
    QString duration;                  ///< its period, for people
    std::optional<Date> openUnixTime;  ///< when the period begins; none when that can't be read

    // A start brings them up to date
    QString tag;
    QString url;

    [[nodiscard]] bool isOpen() const { return QidContentsType::getIsOpen(status); }
    [[nodiscard]] bool isLive() const { return QidContentsType::getIsLive(type); }
    [[nodiscard]] bool isSeminar() const { return QidContentsType::getIsSeminar(type); }  ///< else the browser shows it
};

}  // namespace aulivo
