/*
 * Declares the portal, whose handlers all go through serve() and contractOf() before a const
 * answer method builds the XML.
 */
#pragma once

#include "service/account/AccountService.h"

namespace aulivo::service {

/// The portal with the contents of each account, below "/portal/".
class Portal {
public:
    // The handlers registered with the site keep `this`, so the portal must stay where it is while
    // the site can call them.
    Portal(HttpSite& site, QString address, const AccountService& accounts);

private:
    using Answer = QString (Portal::*)(const HttpRequest& request, const std::vector<Content>& contents) const;
    void serve(HttpSite& site, const QString& path, Answer answer);
    [[nodiscard]] const Contract* contractOf(const HttpRequest& request) const;

    [[nodiscard]] QString list(const HttpRequest& request, const std::vector<Content>& contents) const;
    [[nodiscard]] QString describe(const HttpRequest& request, const std::vector<Content>& contents) const;
    [[nodiscard]] QString markBrowsed(const HttpRequest& request, const std::vector<Content>& contents) const;

    // Only a reference: the account service has to outlive the portal.
    const AccountService& _accounts;
    QString _address;
};

}  // namespace aulivo::service
