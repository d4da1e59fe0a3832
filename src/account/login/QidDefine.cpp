/*
 * Keeps the account's record in memory and in the local store side by side. startApplication()
 * loads it; after that, reading goes to memory, and a setter changes memory first and then hands
 * the same value to the store. The contracts are held twice, as the parsed list and as text inside
 * the record, so setContracts() replaces both. The service's fields are stored together by
 * storeService(), the page for forgotten passwords on its own.
 */
#include "account/login/QidDefine.h"

#include "app/localData/LocalDataManager.h"
#include "core/DebugTrace.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

std::shared_ptr<LocalDataManager> store()
{
    return LocalDataManager::getInstance();
}

/// The texts that the gateway sends, by their names there.
constexpr std::pair<const char*, QString QidEntity::*> serviceTexts[] = {
    {"ondemandAmfUrl", &QidEntity::ondemandAmfUrl}, {"qidApiUrl", &QidEntity::qidApiUrl},
    {"qidPwChangeUrl", &QidEntity::qidPwChangeUrl}, {"portalApiUrl", &QidEntity::portalApiUrl},
    {"qidConsumerKey", &QidEntity::qidConsumerKey}, {"qidApiPassword", &QidEntity::qidApiPassword},
};

}  // namespace

void QidDefine::startApplication()
{
    _stored = store()->getQidTable();
    readContracts();
}

void QidDefine::readContracts()
{
    _contracts.clear();
    try {
        for (const Value& contract : _stored.qidContractsObject().items())
            _contracts.push_back(QidAccountData::create(contract));
    } catch (const Error& error) {
        DebugTrace::sendLog(u"[QidDefine] the stored contracts can't be read: "_s + error.message());
        // With the text emptied, hasContracts() answers false, so unreadable contracts count as
        // unknown. The store's own copy isn't touched here.
        _stored.qidContracts = {};
    }
}

void QidDefine::init()
{
    for (auto* text : {&_stored.liveAmfUrl, &_stored.ondemandAmfUrl, &_stored.qidApiUrl, &_stored.portalApiUrl,
                       &_stored.qidConsumerKey, &_stored.qidApiPassword})
        *text = {};
    storeService();
    // This blanks the contracts as well, so setContracts() has to come after it for an empty list
    // to be what is stored.
    setQidAuthToken({});
    setSelectedContractId({});
    setContracts({});
}

// The service

bool QidDefine::setQidInfo(const Value& data, const QString& liveAmfUrl)
{
    // Filled as a copy: if the fourth text is missing, the three already read are dropped with it.
    QidEntity told = _stored;
    told.liveAmfUrl = liveAmfUrl;
    for (const auto& [name, field] : serviceTexts) {
        const Value text = data[name];
        if (!text.truth())
            return false;
        told.*field = text.toText();
    }
    _stored = told;
    storeService();
    store()->registQidPwChangeUrl(_stored.qidPwChangeUrl);
    return true;
}

void QidDefine::storeService()
{
    store()->registMulti(_stored.liveAmfUrl, _stored.ondemandAmfUrl, _stored.qidApiUrl, _stored.portalApiUrl,
                         _stored.qidConsumerKey, _stored.qidApiPassword);
}

QString QidDefine::qidPwChangeUrl() const
{
    return _stored.qidPwChangeUrl.isEmpty() ? QStringLiteral(AULIVO_PASSWORD_RESET_URL) : _stored.qidPwChangeUrl;
}

// The user

void QidDefine::setQuazelId(const QString& id)
{
    _stored.quazelId = id;
    store()->registQuazelId(id);
}

void QidDefine::setQidAuthToken(const QString& token)
{
    // The old contracts leave the store before the new token enters it, so an interruption in
    // between can't leave the new token beside them.
    _contracts.clear();
    _stored.qidContracts = {};
    store()->registQidContracts({});
    _stored.qidAuthToken = token;
    store()->registQidAuthToken(token);
}

void QidDefine::setContracts(std::vector<QidAccountData> contracts)
{
    _contracts = std::move(contracts);
    auto list = Value::list();
    for (const auto& contract : _contracts)
        list.append(contract.toStored());
    _stored.setQidContractsObject(list);
    store()->registQidContracts(_stored.qidContracts);
}

void QidDefine::setSelectedContractId(const QString& id)
{
    _stored.selectedContractId = id;
    store()->registSelectedContractId(id);
}

int QidDefine::selectedContractDataIndex() const
{
    // With contracts A, B and C and B selected this gives 1; an ID that isn't in the list gives
    // -1.
    const auto found = std::ranges::find(_contracts, selectedContractId(), &QidAccountData::contractId);
    return found == _contracts.end() ? -1 : static_cast<int>(found - _contracts.begin());
}

}  // namespace aulivo
