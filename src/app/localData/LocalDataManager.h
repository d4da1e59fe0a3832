#pragma once

#include "app/localData/ILocalDataAccessor.h"
#include "runtime/object/Singleton.h"
#include "runtime/store/DatabaseError.h"

namespace aulivo {

/// The client's way to its local data. "The current recording" and "document" are those that were logged in to last.
///
/// What is only remembered never stops what the user does: when the database refuses, that is logged, and what cannot
/// be read is as if it had never been stored.
class LocalDataManager final : public Singleton<LocalDataManager> {
public:
    using AccessorClass = std::function<std::unique_ptr<ILocalDataAccessor>()>;

    using Singleton::Singleton;
    /// Before the first use: `getInstance` throws Error without a class. None changes nothing.
    static void setLocalDataAccessorClass(AccessorClass newClass);

    void init() { _accessor->init(); }
    void close() { _accessor->close(); }

    void updateOndemand(const localData::OndemandData& data) { ask(&Store::updateOndemand, data); }
    void updateOndemandByDefineData();  ///< stores what the settings tell about the current recording
    void updateLastPlayDateOndemand();
    [[nodiscard]] std::optional<Date> getLastPlayDateOndemand();
    void updateOndemandResumePosition(const OndemandStartPositionData& position);
    [[nodiscard]] OndemandStartPositionData getOndemandResumePosition();

    void updateDocument(const localData::DocumentData& data) { ask(&Store::updateDocument, data); }
    void updateDocumentByDefineData();
    void updateLastPlayDateDocument();
    [[nodiscard]] std::optional<Date> getLastPlayDateDocument();

    /// The history, the content played last first. 0: all of it.
    [[nodiscard]] std::vector<std::shared_ptr<LocalContentData>> getContentsList(int limitCount = 0)
    {
        return ask(&Store::getContenstList, limitCount);
    }

    void registAnsweredEnquete(const QString& amfUrl, int enqueteId);
    [[nodiscard]] bool isAnsweredEnquete(const QString& amfUrl, int enqueteId)
    {
        return ask(&Store::isAnsweredEnquete, amfUrl, enqueteId);
    }

    /// The server whose gateway answered last, "" before the first.
    [[nodiscard]] QString getLastSuccessURLforPasscode() { return ask(&Store::getLastSuccessURLforPasscode); }
    void registSuccessURLforPasscode(const QString& url) { ask(&Store::registSuccessURLforPasscode, url); }

    // The account service's settings. A null text: nothing is stored.
    [[nodiscard]] QidEntity getQidTable() { return ask(&Store::getQidTable); }
    void registQidPwChangeUrl(const QString& value) { ask(&Store::registQidPwChangeUrl, value); }
    void registQuazelId(const QString& value) { ask(&Store::registQuazelId, value); }
    void registQidAuthToken(const QString& value) { ask(&Store::registQidAuthToken, value); }
    void registSelectedContractId(const QString& value) { ask(&Store::registSelectedContractId, value); }
    void registQidContracts(const QString& value) { ask(&Store::registQidContracts, value); }
    void registMulti(const QString& liveAmfUrl, const QString& ondemandAmfUrl, const QString& qidApiUrl,
                     const QString& portalApiUrl, const QString& qidConsumerKey, const QString& qidApiPassword)
    {
        ask(&Store::registMulti, liveAmfUrl, ondemandAmfUrl, qidApiUrl, portalApiUrl, qidConsumerKey, qidApiPassword);
    }
    // Nobody reads these one by one yet
    [[nodiscard]] QString selectQidPwChangeUrl() { return ask(&Store::selectQidPwChangeUrl); }
    [[nodiscard]] QString selectQuazelId() { return ask(&Store::selectQuazelId); }
    [[nodiscard]] QString selectQidAuthToken() { return ask(&Store::selectQidAuthToken); }
    [[nodiscard]] QString selectSelectedContractId() { return ask(&Store::selectSelectedContractId); }
    [[nodiscard]] QString selectQidContracts() { return ask(&Store::selectQidContracts); }

protected:
    void initialize() override;

private:
    using Store = ILocalDataAccessor;

    template <class Operation, class... Arguments,
              class Answer = std::invoke_result_t<Operation, Store&, const Arguments&...>>
    Answer ask(Operation operation, const Arguments&... arguments)
    {
        try {
            return std::invoke(operation, *_accessor, arguments...);
        } catch (const DatabaseError& error) {
            report(error);
            return Answer();
        }
    }
    static void report(const DatabaseError& error);

    std::unique_ptr<Store> _accessor;
};

}  // namespace aulivo
