#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// The stored settings of the account service, one field a column. A null text: nothing is stored there.
class QidEntity {
public:
    static inline const QString TBL_NAME = QStringLiteral("q_id");
    static inline const QString KEY_ID = QStringLiteral("id");
    static inline const QString KEY_LIVE_AMF_URL = QStringLiteral("live_amf_url");
    static inline const QString KEY_ONDEMAND_AMF_URL = QStringLiteral("ondemand_amf_url");
    static inline const QString KEY_QID_API_URL = QStringLiteral("qid_api_url");
    static inline const QString KEY_PORTAL_API_URL = QStringLiteral("portal_api_url");
    static inline const QString KEY_QID_CONSUMER_KEY = QStringLiteral("qid_consumer_key");
    static inline const QString KEY_QID_API_PASSWORD = QStringLiteral("qid_api_password");
    static inline const QString KEY_QID_PW_CHANGE_URL = QStringLiteral("qid_pw_change_url");
    static inline const QString KEY_QUAZEL_ID = QStringLiteral("quazel_id");
    static inline const QString KEY_QID_AUTH_TOKEN = QStringLiteral("qid_auth_token");
    static inline const QString KEY_SELECTED_CONTRACT_ID = QStringLiteral("selected_contract_id");
    static inline const QString KEY_QID_CONTRACTS = QStringLiteral("qid_contracts");

    explicit QidEntity(const Value& row = {});  ///< a record by column name; what it lacks stays unset
    [[nodiscard]] static const QStringList& columns();

    [[nodiscard]] int id() const { return _id; }
    QString liveAmfUrl;
    QString ondemandAmfUrl;
    QString qidApiUrl;
    QString portalApiUrl;
    QString qidConsumerKey;
    QString qidApiPassword;
    QString qidPwChangeUrl;
    QString quazelId;
    QString qidAuthToken;
    QString selectedContractId;
    QString qidContracts;  ///< JSON

    [[nodiscard]] Value qidContractsObject() const;  ///< null when there are none
    void setQidContractsObject(const Value& contracts);

private:
    int _id = 0;
};

}  // namespace aulivo
