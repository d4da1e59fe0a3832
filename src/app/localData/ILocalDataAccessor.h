#pragma once

#include "app/localData/DocumentData.h"
#include "app/localData/OndemandData.h"
#include "app/localData/QidEntity.h"
#include "data/recording/OndemandStartPositionData.h"

namespace aulivo {

/// Where the local data lie. Recordings and documents are named by their gateway and their public key; nobody
/// deletes them yet.
class ILocalDataAccessor {
public:
    virtual ~ILocalDataAccessor() = default;

    virtual void init() = 0;  ///< all others but `close` throw Error until this is done
    virtual void close() = 0;

    [[nodiscard]] virtual std::vector<std::shared_ptr<LocalContentData>> getContenstList(int limitCount = 0) = 0;

    virtual void updateOndemand(const localData::OndemandData& data) = 0;
    virtual void updateLastPlayTimeOndemand(const QString& amfUrl, const QString& publicKey) = 0;
    virtual void deleteOndemand(const QString& amfUrl, const QString& publicKey) = 0;
    [[nodiscard]] virtual std::optional<Date> getLastPlayDateOndemand(const QString& amfUrl,
                                                                      const QString& publicKey) = 0;
    [[nodiscard]] virtual OndemandStartPositionData getOndemandResumePosition(const QString& amfUrl,
                                                                              const QString& publicKey) = 0;
    virtual void updateOndemandResumePosition(const QString& amfUrl, const QString& publicKey,
                                              const OndemandStartPositionData& position) = 0;

    virtual void updateDocument(const localData::DocumentData& data) = 0;
    virtual void updateLastPlayTimeDocument(const QString& amfUrl, const QString& publicKey) = 0;
    virtual void deleteDocument(const QString& amfUrl, const QString& publicKey) = 0;
    [[nodiscard]] virtual std::optional<Date> getLastPlayDateDocument(const QString& amfUrl,
                                                                      const QString& publicKey) = 0;

    virtual void registAnsweredEnquete(const QString& amfUrl, int enqueteId) = 0;
    [[nodiscard]] virtual bool isAnsweredEnquete(const QString& amfUrl, int enqueteId) = 0;

    [[nodiscard]] virtual QString getLastSuccessURLforPasscode() = 0;
    virtual void registSuccessURLforPasscode(const QString& url) = 0;

    [[nodiscard]] virtual QidEntity getQidTable() = 0;
    [[nodiscard]] virtual QString selectQidPwChangeUrl() = 0;
    [[nodiscard]] virtual QString selectQuazelId() = 0;
    [[nodiscard]] virtual QString selectQidAuthToken() = 0;
    [[nodiscard]] virtual QString selectSelectedContractId() = 0;
    [[nodiscard]] virtual QString selectQidContracts() = 0;
    virtual void registQidPwChangeUrl(const QString& value) = 0;
    virtual void registQuazelId(const QString& value) = 0;
    virtual void registQidAuthToken(const QString& value) = 0;
    virtual void registSelectedContractId(const QString& value) = 0;
    virtual void registQidContracts(const QString& value) = 0;
    virtual void registMulti(const QString& liveAmfUrl, const QString& ondemandAmfUrl, const QString& qidApiUrl,
                             const QString& portalApiUrl, const QString& qidConsumerKey,
                             const QString& qidApiPassword) = 0;
};

}  // namespace aulivo
