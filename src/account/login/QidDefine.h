#pragma once

#include "account/login/QidAccountData.h"
#include "app/localData/QidEntity.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What the client knows about the user's account, with null texts for what it doesn't know. Every change is stored at
/// once; when the store refuses it, it holds until the process ends.
class QidDefine final : public Singleton<QidDefine> {
public:
    using Singleton::Singleton;

    void startApplication();  ///< takes over what was stored earlier
    void init();              ///< the user has logged out: only the ID and the page for forgotten passwords are kept

    // Where the account is served. The gateway tells: false, and nothing changes, when it leaves something out
    bool setQidInfo(const Value& data, const QString& liveAmfUrl);
    [[nodiscard]] const QString& liveAmfUrl() const { return _stored.liveAmfUrl; }
    [[nodiscard]] const QString& ondemandAmfUrl() const { return _stored.ondemandAmfUrl; }
    [[nodiscard]] const QString& qidApiUrl() const { return _stored.qidApiUrl; }
    [[nodiscard]] const QString& portalApiUrl() const { return _stored.portalApiUrl; }
    [[nodiscard]] const QString& qidConsumerKey() const { return _stored.qidConsumerKey; }
    [[nodiscard]] const QString& qidApiPassword() const { return _stored.qidApiPassword; }
    [[nodiscard]] QString qidPwChangeUrl() const;  ///< the page for forgotten passwords; empty: there is none

    // Who the user is
    [[nodiscard]] const QString& quazelId() const { return _stored.quazelId; }
    void setQuazelId(const QString& id);
    [[nodiscard]] const QString& qidAuthToken() const { return _stored.qidAuthToken; }  ///< empty: none
    void setQidAuthToken(const QString& token);  ///< its contracts are unknown until they are set

    [[nodiscard]] bool hasContracts() const { return !_stored.qidContracts.isEmpty(); }  ///< an empty list is one
    [[nodiscard]] const std::vector<QidAccountData>& contracts() const { return _contracts; }
    void setContracts(std::vector<QidAccountData> contracts);
    [[nodiscard]] const QString& selectedContractId() const { return _stored.selectedContractId; }
    void setSelectedContractId(const QString& id);
    [[nodiscard]] int selectedContractDataIndex() const;  ///< among the contracts; -1: none of them is selected

private:
    void storeService();
    void readContracts();

    QidEntity _stored;
    std::vector<QidAccountData> _contracts;
};

}  // namespace aulivo
