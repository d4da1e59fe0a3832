#pragma once

#include "service/http/HttpSite.h"

namespace aulivo::service {

/// The gateway that sends the client on its way: typed keys and stored contents get an invocation address, with a new
/// session key each time.
class Gateway {
public:
    /// What typed keys lead to; every other key is wrong.
    struct Keys {
        static inline const QString open = QStringLiteral("10000001");
        static inline const QString notBegun = QStringLiteral("10000002");
        static inline const QString ended = QStringLiteral("10000003");
        static inline const QString addressRefused = QStringLiteral("10000004");
    };

    Gateway(HttpSite& site, QString address);  ///< the address under which clients reach the site

    [[nodiscard]] const QString& address() const { return _address; }
    [[nodiscard]] QString invocation(const QString& type, const QString& publicKey = {});
    /// The public key for which the session was made that the present request names.
    [[nodiscard]] QString contentOfRequest() const;

private:
    Value answerKey(const QString& key);
    Value answerContent(const QString& publicKey, const QString& type);

    HttpSite& _site;
    QString _address;
    QStringList _sessions;  // the public key of each
};

}  // namespace aulivo::service
