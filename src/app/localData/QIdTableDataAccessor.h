/*
 * Offers the columns of the settings row as named calls. These go through the private regist and
 * select at the end, which pass a single column to registMultiColumn and selectMultiColumn, so the
 * check of names and the choice of the row happen in one place. columnOf on the way in and textOf
 * on the way out translate between texts and column values. Each named call runs its own
 * statement, so several settings are better read with selectAllColumns.
 */
#pragma once

#include "app/localData/QidEntity.h"
#include "app/localData/TableDataAccessor.h"

namespace aulivo {

/// The one row with the settings of the account service. A null text stands for an empty column, in both directions.
class QIdTableDataAccessor final : public TableDataAccessor {
public:
    explicit QIdTableDataAccessor(DatabaseAccessor& db) : TableDataAccessor(db) {}

    // Several columns at once, by name. Unknown names are refused.
    void registMultiColumn(const std::vector<Value::Entry>& columns);
    // The other fields of the entity are ignored even when they are filled. The five columns that
    // change by themselves, such as the token and the contracts, keep their values.
    void registMulti(const QidEntity& entity);  ///< the service's addresses and credentials only
    // The answer is a record by column name. All names are checked before the query, and an
    // unknown one throws Error.
    [[nodiscard]] Value selectMultiColumn(const QStringList& columns);  ///< without a row, each column is ""
    // The id is read along with the texts, as QidEntity::columns() begins with it.
    [[nodiscard]] QidEntity selectAllColumns() { return QidEntity(selectMultiColumn(QidEntity::columns())); }

    // What changes by itself
    void registQidPwChangeUrl(const QString& value) { regist(QidEntity::KEY_QID_PW_CHANGE_URL, value); }
    // Storing replaces the earlier value. It is an update, so the row has to exist already.
    void registQuazelId(const QString& value) { regist(QidEntity::KEY_QUAZEL_ID, value); }
    void registQidAuthToken(const QString& value) { regist(QidEntity::KEY_QID_AUTH_TOKEN, value); }
    void registSelectedContractId(const QString& value) { regist(QidEntity::KEY_SELECTED_CONTRACT_ID, value); }
    void registQidContracts(const QString& value) { regist(QidEntity::KEY_QID_CONTRACTS, value); }
    // Each select reads the database again and keeps no copy, so it sees what the last regist
    // wrote.
    [[nodiscard]] QString selectQidPwChangeUrl() { return select(QidEntity::KEY_QID_PW_CHANGE_URL); }
    [[nodiscard]] QString selectQuazelId() { return select(QidEntity::KEY_QUAZEL_ID); }
    [[nodiscard]] QString selectQidAuthToken() { return select(QidEntity::KEY_QID_AUTH_TOKEN); }
    [[nodiscard]] QString selectSelectedContractId() { return select(QidEntity::KEY_SELECTED_CONTRACT_ID); }
    [[nodiscard]] QString selectQidContracts() { return select(QidEntity::KEY_QID_CONTRACTS); }

    // Nobody needs these one by one yet
    void registLiveAmfUrl(const QString& value) { regist(QidEntity::KEY_LIVE_AMF_URL, value); }
    void registOndemandAmfUrl(const QString& value) { regist(QidEntity::KEY_ONDEMAND_AMF_URL, value); }
    void registQidApiUrl(const QString& value) { regist(QidEntity::KEY_QID_API_URL, value); }
    void registPortalApiUrl(const QString& value) { regist(QidEntity::KEY_PORTAL_API_URL, value); }
    void registQidConsumerKey(const QString& value) { regist(QidEntity::KEY_QID_CONSUMER_KEY, value); }
    [[nodiscard]] QString selectLiveAmfUrl() { return select(QidEntity::KEY_LIVE_AMF_URL); }
    [[nodiscard]] QString selectOndemandAmfUrl() { return select(QidEntity::KEY_ONDEMAND_AMF_URL); }
    [[nodiscard]] QString selectQidApiUrl() { return select(QidEntity::KEY_QID_API_URL); }
    [[nodiscard]] QString selectPortalApiUrl() { return select(QidEntity::KEY_PORTAL_API_URL); }
    [[nodiscard]] QString selectQidConsumerKey() { return select(QidEntity::KEY_QID_CONSUMER_KEY); }
    // Has no setter for the single column. The password is written by registMulti, together with
    // the addresses it belongs to, or by name through registMultiColumn.
    [[nodiscard]] QString selectQidApiPassword() { return select(QidEntity::KEY_QID_API_PASSWORD); }

private:
    // The inner braces form one pair of name and value, the outer ones the list with that single
    // pair.
    void regist(const QString& column, const QString& value) { registMultiColumn({{column, columnOf(value)}}); }
    // Asks for a record with one column and takes that column out again, so the same name is
    // needed twice.
    [[nodiscard]] QString select(const QString& column) { return textOf(selectMultiColumn({column})[column]); }
};

}  // namespace aulivo
