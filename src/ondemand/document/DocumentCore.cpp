/*
 * Opens a stored document in two steps: a check finds the protocol and port of the whiteboard
 * server, then a reader loads the document. The step under way is held in a member, and stop()
 * lets go of both. DocumentDefine must be filled before run(), as the address, id and protocols
 * come from it.
 */
#include "ondemand/document/DocumentCore.h"

#include "core/DebugTrace.h"
#include "data/settings/DocumentDefine.h"
#include "net/ProtocolCheckAction.h"
#include "net/ProtocolListParser.h"
#include "ondemand/document/DocumentData.h"
#include "ondemand/document/DocumentFsoDataGetAction.h"
#include "ondemand/loading/OndemandLoadDataEvent.h"

namespace aulivo {

using Told = DocumentCoreEvent;

void DocumentCore::run()
{
    stop();
    const auto define = DocumentDefine::getInstance();
    _check = make<ProtocolCheckAction>(define->whiteBoardServerAddress(), define->ondemandId(),
                                       ProtocolListParser::getProtocolTypeList(define->protocolList()));
    _check->addEventListener({ProtocolCheckActionEvent::PROTOCOL_FIX, ProtocolCheckActionEvent::PROTOCOL_ERROR},
                             {this, &DocumentCore::didCheckProtocol});
    _check->run();
}

void DocumentCore::stop()
{
    // The listeners go first, so a result that still arrives from the abandoned step can't carry
    // the run on.
    if (const auto check = std::exchange(_check, nullptr))
        check->removeEventListenersOf(this);
    if (const auto reader = std::exchange(_reader, nullptr)) {
        reader->removeEventListenersOf(this);
        reader->destroy();
    }
}

void DocumentCore::didCheckProtocol(ProtocolCheckActionEvent& result)
{
    if (result.type() == ProtocolCheckActionEvent::PROTOCOL_ERROR) {
        _check.reset();
        return report(Told::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER);
    }
    const auto define = DocumentDefine::getInstance();
    define->whiteboardServerProtocol = result.protocol();
    define->whiteboardServerPort = result.port();
    DebugTrace::sendLog(u"[DocumentCore] "_s + define->whiteboardServerUrl());
    // The copy keeps this check alive, so a check begun by a listener can't get the same address,
    // and the comparison below tells the two runs apart.
    const auto check = _check;
    for (const QString& step : {Told::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER, Told::DID_CONNECT_DOCUMENT_SERVER}) {
        report(step);
        if (_check != check)  // whoever heard of it has stopped this run, or begun another
            return;
    }
    _check.reset();
    read();
}

void DocumentCore::read()
{
    // The reader appends its pages, so without this they would follow those of the last document.
    DocumentData::getInstance()->init();
    _reader = make<DocumentFsoDataGetAction>();
    _reader->addEventListener(OndemandLoadDataEvent::DID_COMPLETE, {this, &DocumentCore::didRead});
    _reader->addEventListener(OndemandLoadDataEvent::DID_ERROR, {this, &DocumentCore::didNotRead});
    _reader->run();
}

void DocumentCore::didRead()
{
    // Let go before the report: a listener may call run() at once, and a later reset would drop
    // the reader of that new run.
    _reader.reset();
    report(Told::DID_COMPLETE_DOCUMENT);
}

void DocumentCore::didNotRead()
{
    _reader.reset();
    report(Told::DID_ERROR);
}

}  // namespace aulivo
