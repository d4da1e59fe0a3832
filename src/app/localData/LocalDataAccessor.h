/*
 * Serves the interface for local data from one database by handing each call to the accessor of
 * the table concerned. The calls reach their table through tables(), and the five table accessors
 * are built together from a single DatabaseAccessor. That set sits in an optional, so it does not
 * exist before something fills it, and init has to come before the first use. The forwards here
 * catch nothing: a DatabaseError from a table travels on to LocalDataManager, which logs it and
 * answers with a default.
 */
#pragma once

#include "app/localData/DocumentTableDataAccessor.h"
#include "app/localData/EnqueteTableDataAccessor.h"
#include "app/localData/ILocalDataAccessor.h"
#include "app/localData/OndemandTableDataAccessor.h"
#include "app/localData/PasscodeAmfUrlTableDataAccessor.h"
#include "app/localData/QIdTableDataAccessor.h"

namespace aulivo {

// A declaration is enough, as this header names the class only in the return type of open. Code
// that defines or calls open needs the full type.
class DatabaseError;

/// The local data in an encrypted file.
class LocalDataAccessor final : public ILocalDataAccessor {
public:
    static inline const QString DATABASE_FILE_PATH = QStringLiteral("Aulivo.db");  ///< in the client's own folder
    // Only declared here, unlike the inline path above, so exactly one source file has to define
    // it.
    static const QString ENCRYPT_KEY;                                              ///< set by the build

    /// Sets a file aside that nobody can read. The newest of those set aside earlier that can be read again takes its
    /// place, as after a release with another key, else a new one. When the file cannot be used for another reason,
    /// it stays as it is, and this run keeps its data in memory.
    void init() override;
    void close() override;

    // The history mixes recordings and documents in one query, and that query belongs to the
    // accessor of the recordings. This is why no call to the document table is needed here.
    [[nodiscard]] std::vector<std::shared_ptr<LocalContentData>> getContenstList(int limitCount) override
    {
        return tables().ondemand.getContenstList(limitCount);
    }

    void updateOndemand(const localData::OndemandData& data) override { tables().ondemand.updateContent(data); }
    // Gateway and public key together identify a content. The same key under another gateway is
    // another row, so both have to be passed.
    void updateLastPlayTimeOndemand(const QString& amfUrl, const QString& publicKey) override
    {
        tables().ondemand.updateLastPlayTime(amfUrl, publicKey);
    }
    void deleteOndemand(const QString& amfUrl, const QString& publicKey) override
    {
        tables().ondemand.deleteContent(amfUrl, publicKey);
    }
    [[nodiscard]] std::optional<Date> getLastPlayDateOndemand(const QString& amfUrl, const QString& publicKey) override
    {
        return tables().ondemand.getLastPlayDate(amfUrl, publicKey);
    }
    // An unknown recording gets a position too, made from an empty row. The answer does not tell
    // whether one was ever stored.
    [[nodiscard]] OndemandStartPositionData getOndemandResumePosition(const QString& amfUrl,
                                                                      const QString& publicKey) override
    {
        return tables().ondemand.getResumePosition(amfUrl, publicKey);
    }
    // This changes an existing row and creates none, so updateOndemand has to have stored the
    // recording before.
    void updateOndemandResumePosition(const QString& amfUrl, const QString& publicKey,
                                      const OndemandStartPositionData& position) override
    {
        tables().ondemand.updateResumePosition(amfUrl, publicKey, position);
    }

    void updateDocument(const localData::DocumentData& data) override { tables().document.updateContent(data); }
    void updateLastPlayTimeDocument(const QString& amfUrl, const QString& publicKey) override
    {
        tables().document.updateLastPlayTime(amfUrl, publicKey);
    }
    void deleteDocument(const QString& amfUrl, const QString& publicKey) override
    {
        tables().document.deleteContent(amfUrl, publicKey);
    }
    [[nodiscard]] std::optional<Date> getLastPlayDateDocument(const QString& amfUrl, const QString& publicKey) override
    {
        return tables().document.getLastPlayDate(amfUrl, publicKey);
    }

    // Passes the answer on without looking whether it is already known. LocalDataManager asks
    // isAnsweredEnquete first.
    void registAnsweredEnquete(const QString& amfUrl, int enqueteId) override
    {
        tables().enquete.registAnsweredEnquete(amfUrl, enqueteId);
    }
    [[nodiscard]] bool isAnsweredEnquete(const QString& amfUrl, int enqueteId) override
    {
        return tables().enquete.isAnsweredEnquete(amfUrl, enqueteId);
    }

    [[nodiscard]] QString getLastSuccessURLforPasscode() override { return tables().passcodeAmfUrl.getNewest(); }
    void registSuccessURLforPasscode(const QString& url) override { tables().passcodeAmfUrl.regist(url); }

    // Reads the whole row with one statement, while each select call below runs a statement of its
    // own.
    [[nodiscard]] QidEntity getQidTable() override { return tables().qId.selectAllColumns(); }
    [[nodiscard]] QString selectQidPwChangeUrl() override { return tables().qId.selectQidPwChangeUrl(); }
    [[nodiscard]] QString selectQuazelId() override { return tables().qId.selectQuazelId(); }
    [[nodiscard]] QString selectQidAuthToken() override { return tables().qId.selectQidAuthToken(); }
    [[nodiscard]] QString selectSelectedContractId() override { return tables().qId.selectSelectedContractId(); }
    [[nodiscard]] QString selectQidContracts() override { return tables().qId.selectQidContracts(); }
    // Each of these five writes a single column and leaves the others of the row as they are.
    void registQidPwChangeUrl(const QString& value) override { tables().qId.registQidPwChangeUrl(value); }
    void registQuazelId(const QString& value) override { tables().qId.registQuazelId(value); }
    void registQidAuthToken(const QString& value) override { tables().qId.registQidAuthToken(value); }
    void registSelectedContractId(const QString& value) override { tables().qId.registSelectedContractId(value); }
    void registQidContracts(const QString& value) override { tables().qId.registQidContracts(value); }
    // All six parameters are texts, so the compiler does not notice when two of them are swapped.
    // Keep the order at every call.
    void registMulti(const QString& liveAmfUrl, const QString& ondemandAmfUrl, const QString& qidApiUrl,
                     const QString& portalApiUrl, const QString& qidConsumerKey,
                     const QString& qidApiPassword) override;

private:
    // Groups the table accessors so that they are created and dropped together, all of them for
    // the database passed in.
    struct Tables {
        explicit Tables(DatabaseAccessor& db);

        OndemandTableDataAccessor ondemand;
        DocumentTableDataAccessor document;
        EnqueteTableDataAccessor enquete;
        PasscodeAmfUrlTableDataAccessor passcodeAmfUrl;
        QIdTableDataAccessor qId;
    };

    // The forwards above go through here instead of using _tables directly, which keeps the
    // handling of an empty _tables in one place.
    Tables& tables();
    std::optional<DatabaseError> open(const QString& file, const QString& key);  ///< what went wrong, if anything
    void takeUpEarlier(const QString& file);                                     ///< in place of one that was set aside

    // Has to stay declared before _tables, whose accessors are built from it. Members are
    // destroyed in reverse order, so the tables go first and the database after them.
    DatabaseAccessor _db;
    // An optional because Tables has no default constructor: it cannot exist without a database.
    std::optional<Tables> _tables;
};

}  // namespace aulivo
