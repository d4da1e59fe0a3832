#pragma once

#include "app/localData/ILocalDataAccessor.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The client's way to its local data. "The current recording" and "document" are those that were logged in to last.
class LocalDataManager final : public Singleton<LocalDataManager> {
public:
    using AccessorClass = std::function<std::unique_ptr<ILocalDataAccessor>()>;

    using Singleton::Singleton;
    /// Before the first use: `getInstance` throws Error without a class. None changes nothing.
    static void setLocalDataAccessorClass(AccessorClass newClass);

    void init() { _accessor->init(); }
    void close() { _accessor->close(); }

    void updateOndemand(const localData::OndemandData& data) { _accessor->updateOndemand(data); }
    void updateOndemandByDefineData();  ///< stores what the settings tell about the current recording
    void updateLastPlayDateOndemand();
    [[nodiscard]] std::optional<Date> getLastPlayDateOndemand();
    void updateOndemandResumePosition(const OndemandStartPositionData& position);
    [[nodiscard]] OndemandStartPositionData getOndemandResumePosition();

    void updateDocument(const localData::DocumentData& data) { _accessor->updateDocument(data); }
    void updateDocumentByDefineData();
    void updateLastPlayDateDocument();
    [[nodiscard]] std::optional<Date> getLastPlayDateDocument();

    /// The history, the content played last first. 0: all of it.
    [[nodiscard]] std::vector<std::shared_ptr<LocalContentData>> getContentsList(int limitCount = 0)
    {
        return _accessor->getContenstList(limitCount);
    }

    void registAnsweredEnquete(const QString& amfUrl, int enqueteId);
    [[nodiscard]] bool isAnsweredEnquete(const QString& amfUrl, int enqueteId)
    {
        return _accessor->isAnsweredEnquete(amfUrl, enqueteId);
    }

    /// The server whose gateway answered last, "" before the first.
    [[nodiscard]] QString getLastSuccessURLforPasscode() { return _accessor->getLastSuccessURLforPasscode(); }
    void registSuccessURLforPasscode(const QString& url) { _accessor->registSuccessURLforPasscode(url); }

    // The account service's settings. A null text: nothing is stored.
    [[nodiscard]] QidEntity getQidTable() { return _accessor->getQidTable(); }
    [[nodiscard]] QString selectQidPwChangeUrl() { return _accessor->selectQidPwChangeUrl(); }
    [[nodiscard]] QString selectQuazelId() { return _accessor->selectQuazelId(); }
    [[nodiscard]] QString selectQidAuthToken() { return _accessor->selectQidAuthToken(); }
    [[nodiscard]] QString selectSelectedContractId() { return _accessor->selectSelectedContractId(); }
    [[nodiscard]] QString selectQidContracts() { return _accessor->selectQidContracts(); }
    void registQidPwChangeUrl(const QString& value) { _accessor->registQidPwChangeUrl(value); }
    void registQuazelId(const QString& value) { _accessor->registQuazelId(value); }
    void registQidAuthToken(const QString& value) { _accessor->registQidAuthToken(value); }
    void registSelectedContractId(const QString& value) { _accessor->registSelectedContractId(value); }
    void registQidContracts(const QString& value) { _accessor->registQidContracts(value); }
    void registMulti(const QString& liveAmfUrl, const QString& ondemandAmfUrl, const QString& qidApiUrl,
                     const QString& portalApiUrl, const QString& qidConsumerKey, const QString& qidApiPassword)
    {
        _accessor->registMulti(liveAmfUrl, ondemandAmfUrl, qidApiUrl, portalApiUrl, qidConsumerKey, qidApiPassword);
    }

protected:
    void initialize() override;

private:
    std::unique_ptr<ILocalDataAccessor> _accessor;
};

}  // namespace aulivo
