/*
 * Lists locally stored contents and asks the server for a fresh address when one is tapped. A tap
 * starts a call on the shared _action; its success leads to invokeProcess, which opens the address
 * or tells why it can't, while an error or a timeout ends in an alert. endCall is the one way to
 * finish a call and runs before a new one, after an answer and on destroy.
 */
#include "screens/ContentsHistoryScreen.h"

#include "app/Aulivo.h"
#include "app/ContentsInfoResultType.h"
#include "app/InvokeType.h"
#include "app/localData/DocumentData.h"
#include "app/localData/LocalDataManager.h"
#include "app/parts.h"
#include "app/processing.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "screens/ContentsListClickEvent.h"
#include "screens/ContentsListComponent.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

ContentsHistoryScreen::ContentsHistoryScreen()
    : HeaderScreen({.title = "LABEL_HEADER_HISTORY"_text, .rightButtonVisible = true})
{
}

void ContentsHistoryScreen::initialize()
{
    HeaderScreen::initialize();
    setBackground(palette::page);

    // Read once, when the screen is built. Either the label or the list is made, never both, which
    // is why layout tests each of them.
    const auto rows = createContentsList();
    if (rows.empty()) {
        const TextFormat format = QZMobileUtil::boldText(18, 0x444444, TextFormat::Align::Center);
        _noHistoryLabel = parts::addLabel(*mainContainer(), format, "LABEL_NO_CONTENT"_text);
        _noHistoryLabel->setWordWrap(true);
        // The label is there to be read and takes no taps.
        _noHistoryLabel->setPointerEnabled(false);
        return;
    }
    _contentsList = make<ContentsListComponent>();
    _contentsList->containment = Containment::Uncontained;
    _contentsList->addEventListener(ContentsListClickEvent::CLICK, {this, &ContentsHistoryScreen::rowClickHandler});
    for (const auto& row : rows)
        _contentsList->addItem(row);
    mainContainer()->addChild(_contentsList);
}

std::vector<std::shared_ptr<LocalContentData>> ContentsHistoryScreen::createContentsList()
{
    return LocalDataManager::getInstance()->getContentsList(ContentsListComponent::MAX_ROW_COUNT);
}

void ContentsHistoryScreen::layout()
{
    HeaderScreen::layout();
    if (_contentsList)
        _contentsList->setSize(width(), containerHeight());
    if (_noHistoryLabel) {
        const double margin = QZMobileUtil::optimizeSize(30);
        _noHistoryLabel->setWidth(width() - 2 * margin);
        _noHistoryLabel->setPosition(margin, (containerHeight() - _noHistoryLabel->height()) / 2);
    }
}

void ContentsHistoryScreen::rowClickHandler(const ContentsListClickEvent& event)
{
    // A tap during a running call replaces it. Without this, the listeners of both taps would hang
    // on the same _action, and one answer would be handled twice.
    endCall();
    const auto& row = *event.rowData();
    _action->addEventListener(AMFGetResultEvent::SUCCESS,
                              {this, [this, isDetailSkip = event.isDetailSkip()](const AMFGetResultEvent& result) {
                                   // Taken out before endCall, which removes this listener and
                                   // stops the action that delivered the result.
                                   const Value answer = result.data();
                                   endCall();
                                   invokeProcess(answer, isDetailSkip);
                               }});
    _action->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                              {this, [this] {
                                   endCall();
                                   tell("ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text);
                               }});
    processing::show(ProcessingCauseType::GET_ONDEMNAD_SESSION, this);
    // The stored type decides what is asked for: DocumentData asks for a whiteboard, anything else
    // for a recording.
    const bool isDocument = dynamic_cast<const localData::DocumentData*>(&row) != nullptr;
    _action->doAMF(row.amfURL, row.publicKey, isDocument ? InvokeType::WHITEBOARD : InvokeType::ONDEMAND);
}

void ContentsHistoryScreen::endCall()
{
    // Listeners go before the stop, so nothing that the stop may report is taken for an answer.
    // The hide names the same cause and owner as the show in rowClickHandler; keep the two in
    // step.
    _action->removeEventListenersOf(this);
    _action->forceStop();
    processing::hide(ProcessingCauseType::GET_ONDEMNAD_SESSION, this);
}

void ContentsHistoryScreen::invokeProcess(const Value& answer, bool isDetailSkip)
{
    // The two known refusals are tested first and win even if an address came along. Any other
    // code is judged by the address alone: missing, not a text or empty means that the content
    // isn't public.
    const int code = answer["code"].toInt32();
    const Value uri = answer["uri"];
    if (code == ContentsInfoResultType::IP_RESTRICT)
        tell("ERROR_OF_IP_RESTRICT"_text);
    else if (code == ContentsInfoResultType::CAPACITY_OVER)
        tell("ERROR_OF_CAPACITY_OVER"_text);
    else if (!uri.isText() || uri.toText().isEmpty())
        tell("ERROR_OF_NOT_PUBLIC_SEMINAR"_text);
    else
        Aulivo::rootScreen()->invokeProcess({uri.toText()}, isDetailSkip);
}

void ContentsHistoryScreen::destroy()
{
    // The call may still be running, and its listeners use this screen, so it ends before the
    // parts go.
    endCall();
    if (_contentsList)
        _contentsList->destroy();
    HeaderScreen::destroy();
}

}  // namespace aulivo
