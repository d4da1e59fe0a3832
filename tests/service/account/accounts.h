#pragma once

#include <QString>
#include <vector>

namespace aulivo::service {

/// What the portal knows of a seminar, recording or web page.
struct Content {
    QString id;
    QString title;
    QString type;          ///< as the portal names it
    QString period;        ///< its begin and end
    QString statusInList;  ///< as the portal names it
    QString status;        ///< now: may have changed since
    QString publicKey;     ///< on the gateway
    QString description = QStringLiteral("What we talk about, for everybody who likes to look behind the curtain.");
    bool hasAddress = true;  ///< for web pages
};

struct Contract {
    QString id;
    QString name;
    std::vector<Content> contents;
};

/// Somebody who can log in to the account service.
struct Account {
    QString id;
    QString password;
    std::vector<Contract> contracts;  ///< one without an ID: contents that need no contract
};

/// Without, with one and with three contracts, in this order.
[[nodiscard]] const std::vector<Account>& knownAccounts();

}  // namespace aulivo::service
