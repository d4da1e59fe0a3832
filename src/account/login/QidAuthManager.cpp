#include "account/login/QidAuthManager.h"

#include "account/QidErrorType.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidAuthUtil.h"
#include "account/login/QidDefine.h"
#include "account/login/QidTokenMaintenanceUtil.h"
#include "app/AmfUtil.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"

namespace aulivo {
namespace {

std::shared_ptr<QidDefine> account()
{
    return QidDefine::getInstance();
}

XmlNode child(const XmlNode& parent, const QString& name)
{
    return parent.child(QidAuthUtil::QID_DEFAULT_NAME_SPACE, name);
}

}  // namespace

void QidAuthManager::initialize()
{
    account()->startApplication();
    if (!account()->qidAuthToken().isEmpty() && !account()->hasContracts()) {
        _isRunning = true;
        requestContracts();
    }
    _tokenMaintenance = make<QidTokenMaintenanceUtil>(Callback<void()>(this, &QidAuthManager::requestLogout));
}

bool QidAuthManager::isLogined() const
{
    return !account()->qidAuthToken().isEmpty() && account()->hasContracts();
}

void QidAuthManager::requestLogin(const QString& typedId, const QString& password)
{
    if (_isRunning)
        return;
    const QString id = typedId.trimmed();  // phones and mails add blanks to what they copy
    if (id.isEmpty() || password.isEmpty()) {
        dispatchEvent(make<QidAuthManagerEvent>(QidAuthManagerEvent::REJECT_AUTH));
        return;
    }
    _isRunning = true;
    dispatchEvent(make<QidAuthManagerEvent>(QidAuthManagerEvent::WILL_LOGIN));
    account()->setQuazelId(id);
    _password = password;
    requestService(AmfUtil::lastInputAMFUrl());
}

void QidAuthManager::requestLogout()
{
    account()->init();
    dispatchEvent(make<QidAuthManagerEvent>(QidAuthManagerEvent::DID_LOGOUT));
}

// The steps of a login

void QidAuthManager::requestService(const QString& server)
{
    _serviceCall = make<AMFGetQidInfoAction>();
    _serviceCall->addEventListener(
        {AMFGetResultEvent::SUCCESS, AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
        {this, [this, server](const AMFGetResultEvent& answer) {
             if (answer.type() != AMFGetResultEvent::SUCCESS || !account()->setQidInfo(answer.data(), answer.url())) {
                 fail(QidErrorType::SERVER_SEMINAR, QidErrorType::METHOD_GET_INFO, answer.type());
                 return;
             }
             AmfUtil::registURL(server);
             _request = QidXMLRequestAction::send(QidAuthUtil::requestToken(std::exchange(_password, {})),
                                                  {this, &QidAuthManager::onToken});
         }});
    _serviceCall->doAMF(AmfUtil::addLiveAmfPath(server));
}

void QidAuthManager::onToken(const XMLRequestActionEvent& answer)
{
    const bool hasCome = answer.reason() == XMLRequestReasonType::SUCCESS;
    if (hasCome && child(answer.xml(), u"result"_s).text() != u"true") {
        finish(QidAuthManagerEvent::REJECT_AUTH);
        return;
    }
    const QString token = child(answer.xml(), u"qIdAuthToken"_s).text();
    if (token.isEmpty()) {
        fail(QidErrorType::SERVER_QID, QidErrorType::METHOD_REQUEST_TOKEN, answer.reason());
        return;
    }
    account()->setQidAuthToken(token);
    requestContracts();
}

void QidAuthManager::requestContracts()
{
    _request = QidXMLRequestAction::send(QidAuthUtil::requestContractInfo(), {this, &QidAuthManager::onContracts});
}

void QidAuthManager::onContracts(const XMLRequestActionEvent& answer)
{
    if (account()->qidAuthToken().isEmpty()) {  // the service has ended it meanwhile
        finish(QidAuthManagerEvent::REJECT_AUTH);
        return;
    }
    if (answer.reason() != XMLRequestReasonType::SUCCESS) {
        account()->setQidAuthToken({});
        fail(QidErrorType::SERVER_QID, QidErrorType::METHOD_REQUEST_CONTRACT_INFO, answer.reason());
        return;
    }
    std::vector<QidAccountData> contracts;
    const bool isKnown = child(answer.xml(), u"result"_s).text() == u"true";
    if (isKnown) {
        const auto sent = child(answer.xml(), u"contracts"_s);
        for (const XmlNode& contract : sent.children(QidAuthUtil::QID_DEFAULT_NAME_SPACE, u"contract"_s))
            contracts.push_back({child(contract, u"id"_s).text(), child(contract, u"name"_s).text()});
    }
    const QString& selected = account()->selectedContractId();
    if (isKnown && std::ranges::find(contracts, selected, &QidAccountData::contractId) == contracts.end())
        account()->setSelectedContractId(contracts.empty() ? QString() : contracts.front().contractId);
    account()->setContracts(contracts);  // last: they make the login whole
    finish(QidAuthManagerEvent::DID_LOGIN);
}

void QidAuthManager::fail(QidErrorType::Server server, QidErrorType::Method method, const QString& reason)
{
    finish(QidAuthManagerEvent::FAILED_LOGIN, QidErrorType::getAuthErrorMessage(server, method, reason));
}

void QidAuthManager::finish(const QString& eventType, const QString& errorMessage)
{
    _password.clear();
    _isRunning = false;
    dispatchEvent(make<QidAuthManagerEvent>(eventType, errorMessage));
}

}  // namespace aulivo
