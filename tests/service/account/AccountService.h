#pragma once

#include "service/account/accounts.h"
#include "service/http/HttpSite.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// The account service: gives tokens to people who prove who they are, below "/account/". The gateway tells where it
/// is.
class AccountService {
public:
    AccountService(HttpSite& site, const QString& address, Script& script);

    [[nodiscard]] const Account* ownerOf(const QString& token) const;  ///< none when the token is unknown or withdrawn

private:
    using Answer = QString (AccountService::*)(const QUrlQuery& question);
    void serve(HttpSite& site, const QString& path, Answer answer);

    QString giveToken(const QUrlQuery& question);
    QString tellContracts(const QUrlQuery& question);
    QString checkToken(const QUrlQuery& question);

    std::map<QString, const Account*> _tokens;
    int _logins = 0;
};

}  // namespace aulivo::service
