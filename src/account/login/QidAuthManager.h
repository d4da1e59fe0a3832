#pragma once

#include "account/QidErrorType.h"
#include "account/QidXMLRequestAction.h"
#include "core/gateway/AMFGetQidInfoAction.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class QidTokenMaintenanceUtil;
class XMLRequestActionEvent;

/// Logs the user in to the account service and out again; tells of it with QidAuthManagerEvents. A login lasts, also
/// from one start of the client to the next, until the user or the service ends it. One that the client's end has
/// interrupted goes on at the next start.
class QidAuthManager final : public Singleton<QidAuthManager, EventSource> {
public:
    using Singleton::Singleton;

    [[nodiscard]] bool isLogined() const;  ///< with all that belongs to it
    [[nodiscard]] bool runningAuthProcess() const { return _isRunning; }

    void requestLogin(const QString& typedId, const QString& password);  ///< nothing while a login runs
    void requestLogout();

protected:
    void initialize() override;

private:
    // The steps of a login
    void requestService(const QString& server);
    void onToken(const XMLRequestActionEvent& answer);
    void requestContracts();
    void onContracts(const XMLRequestActionEvent& answer);
    void fail(QidErrorType::Server server, QidErrorType::Method method, const QString& reason);
    void finish(const QString& eventType, const QString& errorMessage = QStringLiteral(""));

    std::shared_ptr<QidXMLRequestAction> _request;
    std::shared_ptr<AMFGetQidInfoAction> _serviceCall;
    std::shared_ptr<QidTokenMaintenanceUtil> _tokenMaintenance;
    QString _password;  // from its entry until it is sent
    bool _isRunning = false;
};

}  // namespace aulivo
