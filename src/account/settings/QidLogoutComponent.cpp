/*
 * Shows a caption, the list of contracts and a link for logging out, centred as one column. A
 * login event makes showContracts() refill the list from QidDefine, and a choice in the list goes
 * straight back there as the selected ID. The list shows only when there is more than one
 * contract; without it the rest closes up.
 */
#include "account/settings/QidLogoutComponent.h"

#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidDefine.h"
#include "account/settings/QidAccountListCellRenderer.h"
#include "app/parts.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/List.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

void QidLogoutComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _caption = parts::addLabel(*this, boldText(16, 0x000000, TextFormat::Align::Center));
    const double rowHeight = optimizeSize(QidAccountListCellRenderer::HEIGHT);
    _contracts = make<List>(rowHeight, [] { return make<QidAccountListCellRenderer>(); });
    _contracts->containment = Containment::Uncontained;
    // Room for two rows at a time.
    _contracts->setSize(optimizeSize(270), 2 * rowHeight);
    _contracts->addEventListener(List::select, {this, &QidLogoutComponent::chooseContract});
    addChild(_contracts);

    TextFormat link = boldText(16);
    link.underline = true;
    _logout = parts::addLabel(*this, link, "LABEL_QID_LOGOUT_COMPONENT_LOGOUT"_text);
    _logout->addEventListener(PointerEvent::click, {this, [] { QidAuthManager::getInstance()->requestLogout(); }});
    QidAuthManager::getInstance()->follow({QidAuthManagerEvent::DID_LOGIN}, this, &QidLogoutComponent::showContracts);
}

void QidLogoutComponent::showContracts()
{
    const auto account = QidDefine::getInstance();
    const bool hasChoice = account->contracts().size() > 1;
    _caption->setText(hasChoice ? "LABEL_QID_LOGOUT_COMPONENT_ACCOUNT"_text : "LABEL_QID_LOGOUT_COMPONENT_MSG"_text);
    _contracts->setVisible(hasChoice);
    _contracts->removeAll();
    // The rows get the contracts in their stored form, which the cell renderer and
    // chooseContract() turn back into QidAccountData.
    for (const auto& contract : account->contracts())
        _contracts->addItem(contract.toStored());
    // The index fits because the rows were added in the order of the contracts, so this has to
    // wait until the list is filled. It is -1 when none is selected.
    _contracts->setSelectedIndex(account->selectedContractDataIndex());
    layout();
}

void QidLogoutComponent::chooseContract()
{
    QidDefine::getInstance()->setSelectedContractId(QidAccountData::create(_contracts->selectedItem()).contractId);
}

void QidLogoutComponent::layout()
{
    QZContainer::layout();
    // The link is made after the caption and the list, so its presence means that all three can be
    // placed.
    if (!_logout || width() <= 0)
        return;
    const double gap = optimizeSize(10);
    const double listRoom = _contracts->isVisible() ? _contracts->height() + gap : 0;
    _caption->wrapWithin(width() - 2 * gap);
    // The column is centred by its total height. With a height of 300, a caption and a link of 20
    // each, a list of 84 and gaps of 10, it starts at (300 - 20 - 10 - 94 - 20) / 2 = 78 and ends
    // at 222, which leaves 78 below.
    double y = (height() - _caption->height() - gap - listRoom - _logout->height()) / 2;
    const auto place = [&](Component& part) {
        part.setPosition((width() - part.width()) / 2, y);
        y += part.height() + gap;
    };
    place(*_caption);
    if (_contracts->isVisible())
        place(*_contracts);
    place(*_logout);
}

void QidLogoutComponent::destroy()
{
    // Comes first, so that no login event reaches showContracts() once the list has been
    // destroyed.
    stopListening();
    _contracts->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo
