/*
 * Gives the account tests a client with fresh storage and local servers that answer its requests.
 * The constructor starts the client's singletons on a temporary folder, a test logs in and may
 * spoil answers, and the destructor clears the singletons while the servers still stand. A restart
 * plays a second start of the program on the same stored data, after which the singletons have to
 * be fetched anew.
 */
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidDefine.h"
#include "app/AmfUtil.h"
#include "app/localData/LocalDataAccessor.h"
#include "app/localData/LocalDataManager.h"
#include "runtime/files/Folders.h"
#include "runtime/object/Singletons.h"
#include "service/account/Portal.h"
#include "service/http/HttpServer.h"
#include "service/seminar/Gateway.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// A client without screens, beside the servers that know the accounts.
class AccountTest : public ::testing::Test {
protected:
    AccountTest()
    {
        folders::setStorage(folder.path());
        start();
        AmfUtil::setLastInputAMFUrl(gateway.address());
    }
    ~AccountTest() override
    {
        Singletons::clear();
        folders::setStorage({});
    }

    static void start()
    {
        LocalDataManager::setLocalDataAccessorClass([] { return std::make_unique<LocalDataAccessor>(); });
        LocalDataManager::getInstance()->init();
        QidAuthManager::getInstance();
    }

    static void end()
    {
        // The local data is closed before the singletons go. The folder stays, so the next start()
        // finds what was stored.
        LocalDataManager::getInstance()->close();
        Singletons::clear();
    }
    static void restart()
    {
        end();
        start();
    }

    /// The event that ends a login, with its message's code behind it.
    static QString login(const QString& id, const QString& password)
    {
        using News = QidAuthManagerEvent;
        // Listening begins first, so that an end told before requestLogin() returns is heard too.
        // A message ending in "(E112)" gives "failedLogin(E112)"; one without a bracket gives the
        // bare type.
        const auto manager = QidAuthManager::getInstance();
        Heard ends;
        ends.listenTo<News>(*manager, {News::DID_LOGIN, News::REJECT_AUTH, News::FAILED_LOGIN}, [](const News& event) {
            const int code = static_cast<int>(event.errorMessage().lastIndexOf(u'('));
            return code < 0 ? event.type() : event.type() + event.errorMessage().mid(code);
        });
        manager->requestLogin(id, password);
        EXPECT_TRUE(waitFor([&] { return !ends.isEmpty(); }));
        EXPECT_FALSE(manager->runningAuthProcess());
        return ends.join(u' ');
    }
    static QString login(const service::Account& account) { return login(account.id, account.password); }

    static const service::Account& withoutContract() { return service::knownAccounts()[0]; }
    static const service::Account& withOneContract() { return service::knownAccounts()[1]; }
    static const service::Account& withThreeContracts() { return service::knownAccounts()[2]; }

    /// Spoils the answers to requests whose address ends so; "" spoils none.
    void disturb(const QString& path, const std::function<void(service::HttpResponse&)>& how)
    {
        server.disturb = [path, how](const service::HttpRequest& request, service::HttpResponse& answer) {
            // An empty path needs its own check because every string ends with an empty one. Each
            // call replaces the disturbance before it.
            if (!path.isEmpty() && request.path.endsWith(path))
                how(answer);
        };
    }

    // The order counts: the gateway, the accounts and the portal are built from members above
    // them.
    QTemporaryDir folder;
    std::shared_ptr<service::Script> script = make<service::Script>();
    service::HttpServer server;
    service::Gateway gateway{server, server.url("")};
    service::AccountService accounts{server, gateway.address(), *script};
    service::Portal portal{server, gateway.address(), accounts};
};

}  // namespace aulivo::testing
