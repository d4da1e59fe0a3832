/*
 * Turns orders into messages to the center server and its replies into events. The orders return
 * at once and keep nothing here; what a search finds arrives later in onSearchResult(). Replies
 * are heard only after setEventListeners() has been called.
 */
#include "business/users/LiveAudienceControlModel.h"

#include "business/speaking/LiveAudienceInvalidUserStatusEvent.h"
#include "business/users/LiveAudienceListDataManager.h"
#include "business/users/LiveAudienceSearchResultEvent.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

void LiveAudienceControlModel::setEventListeners()
{
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ACCEPT_SEARCH_AUDIENCE_RESULT,
                                 {this, &LiveAudienceControlModel::onSearchResult});
    dispatcher->addEventListener(RemoteEvent::INVALID_USER_STATUS_TO_BE_SPEAKER,
                                 {this, &LiveAudienceControlModel::onInvalidStatus});
}

void LiveAudienceControlModel::orderAudienceRemark(const Order& order)
{
    tellCenter(u"coercionRemark"_s, {order.toValue()});
}

void LiveAudienceControlModel::orderEndAudienceRemark()
{
    // Goes without an argument: it names nobody, so the caller needn't know who is speaking.
    tellCenter(u"endRemark"_s);
}

void LiveAudienceControlModel::orderChangeProhibitChat(const Order& order)
{
    tellCenter(u"changeProhibitChatList"_s, {order.toValue()});
}

void LiveAudienceControlModel::requestProhibitChatList()
{
    tellCenter(u"getProhibitChatCollection"_s);
}

void LiveAudienceControlModel::orderProhibitEntryList(const QString& targetScreenName)
{
    tellCenter(u"getProhibitEntryList"_s, {targetScreenName});
}

void LiveAudienceControlModel::requestSearchAudienceByScreenName(const QString& targetScreenName,
                                                                 std::uint32_t maxResultLength)
{
    // Has to precede the message, so that the list manager is listening and has an empty list when
    // the answer for everybody comes in.
    if (targetScreenName.isEmpty())
        LiveAudienceListDataManager::getInstance()->setEventListeners();
    // A null string, the default, is sent as null. An empty string that isn't null restarts the
    // list above as well, but is sent as a string.
    tellCenter(u"searchAudienceByUserName"_s,
               {targetScreenName.isNull() ? Value(nullptr) : Value(targetScreenName), maxResultLength});
}

void LiveAudienceControlModel::onSearchResult(RemoteEvent& event)
{
    using Told = LiveAudienceSearchResultEvent;
    // Hands on the members found, without the word that was searched for. A payload that yields no
    // record raises no event.
    if (const auto found = event.record<LiveAudienceSearchResultData>())
        dispatchEvent(make<Told>(Told::DID_ACCEPT, found->result));
}

void LiveAudienceControlModel::onInvalidStatus(RemoteEvent& event)
{
    // LiveAudienceRemarkRequestModel listens to the same remote event and dispatches its own copy,
    // so views need to listen to just one of the two models. Anything but a list is ignored.
    if (event.value().isList())
        dispatchEvent(make<LiveAudienceInvalidUserStatusEvent>(event.value()));
}

}  // namespace aulivo
