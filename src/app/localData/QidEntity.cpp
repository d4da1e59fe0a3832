/*
 * Translates between a row of settings and the fields of an entity. Both the constructor and
 * columns() are driven by the list in textColumns, so a new text column needs a key, a field and
 * an entry there, and the rest follows. The id stands apart, being a number that can only be read.
 */
#include "app/localData/QidEntity.h"

#include "runtime/encoding/Json.h"

namespace aulivo {
namespace {

// Ties a column name to a member of QidEntity, so that a loop can fill the fields without naming
// them.
struct TextColumn {
    QString name;
    QString QidEntity::* field;
};

// Built at the first call and not at program start, then shared by all later calls.
const std::vector<TextColumn>& textColumns()
{
    static const std::vector<TextColumn> columns = {
        {QidEntity::KEY_LIVE_AMF_URL, &QidEntity::liveAmfUrl},
        {QidEntity::KEY_ONDEMAND_AMF_URL, &QidEntity::ondemandAmfUrl},
        {QidEntity::KEY_QID_API_URL, &QidEntity::qidApiUrl},
        {QidEntity::KEY_PORTAL_API_URL, &QidEntity::portalApiUrl},
        {QidEntity::KEY_QID_CONSUMER_KEY, &QidEntity::qidConsumerKey},
        {QidEntity::KEY_QID_API_PASSWORD, &QidEntity::qidApiPassword},
        {QidEntity::KEY_QID_PW_CHANGE_URL, &QidEntity::qidPwChangeUrl},
        {QidEntity::KEY_QUAZEL_ID, &QidEntity::quazelId},
        {QidEntity::KEY_QID_AUTH_TOKEN, &QidEntity::qidAuthToken},
        {QidEntity::KEY_SELECTED_CONTRACT_ID, &QidEntity::selectedContractId},
        {QidEntity::KEY_QID_CONTRACTS, &QidEntity::qidContracts},
    };
    return columns;
}

}  // namespace

QidEntity::QidEntity(const Value& row) : _id(row[KEY_ID].toInt32())
{
    for (const auto& [name, field] : textColumns()) {
        // A column without a value is skipped, which leaves the text null. Converting it
        // regardless could blur the difference between nothing stored and an empty text.
        if (const Value column = row[name]; !column.isNothing())
            this->*field = column.toText();
    }
}

const QStringList& QidEntity::columns()
{
    // Put together once. The accessor uses these names both to read the whole row and to refuse
    // unknown columns.
    static const QStringList names = [] {
        QStringList all = {KEY_ID};
        for (const TextColumn& column : textColumns())
            all += column.name;
        return all;
    }();
    return names;
}

Value QidEntity::qidContractsObject() const
{
    // An empty text is no valid JSON, so it is answered before the parser sees it.
    return qidContracts.isEmpty() ? Value(nullptr) : json::parse(qidContracts);
}

void QidEntity::setQidContractsObject(const Value& contracts)
{
    // Changes only this object. To store the contracts, the text still has to go through
    // registQidContracts.
    qidContracts = json::write(contracts);
}

}  // namespace aulivo
