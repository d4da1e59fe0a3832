#include "ondemand/loading/OndemandDataLoadAction.h"

#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/loading/OndemandDataUtil.h"
#include "ondemand/loading/OndemandLoadDataEvent.h"
#include "ondemand/loading/OndemandLoadDataProgressEvent.h"

namespace aulivo {

using Self = OndemandDataLoadAction;

namespace {

/// Of one file among those that a call has brought; nothing when it isn't there.
Value dataOf(const FsoInfo& file, const Value& answer)
{
    for (const Value& item : answer.items()) {
        if (item["type"].toInt32() == file.type && item["path"].toText() == file.path)
            return item["data"];
    }
    return {};
}

}  // namespace

void OndemandDataLoadAction::run()
{
    using Connection = ConnectionManagerEvent;
    const auto define = OndemandDefine::getInstance();
    _files = FsoInfo::all();
    _server = OndemandServerConnectionManager::center();
    _server->addEventListener(Connection::DID_CONNECT, {this, &Self::askForNext});
    _server->addEventListener(
        {Connection::CONNECTION_ERROR, Connection::CONNECTION_UNKNOWN_ERROR, Connection::ILLEGAL_CLOSE},
        {this, &Self::connectionFailed});
    _server->addResultHandler(SERVER_METHOD_NAME, {this, &Self::answered});
    _server->connect(define->centerServerUrl() + u'/' + define->userHash(), {ConnectionType::MODE_DATA});
}

void OndemandDataLoadAction::destroy()
{
    if (const auto reader = std::exchange(_reader, nullptr))
        reader->removeEvent();
    if (const auto server = std::exchange(_server, nullptr)) {
        server->removeEventListenersOf(this);
        server->removeResultHandler(SERVER_METHOD_NAME, {this, &Self::answered});
        server->close();
    }
}

void OndemandDataLoadAction::connectionFailed(ConnectionManagerEvent& event)
{
    if (event.reason() != LiveServerConnectionErrorReason::ERROR_CALL_FAILED)
        fail();
    else if (!_reader)
        readOneByOne();
}

// Several at once

std::span<const FsoInfo> OndemandDataLoadAction::asked() const
{
    return std::span(_files).subspan(_loaded, std::min(PARAREL_LENGTH, _files.size() - _loaded));
}

void OndemandDataLoadAction::askForNext()
{
    auto wanted = Value::list();
    for (const FsoInfo& file : asked())
        wanted.append(Value::record({{u"type"_s, file.type}, {u"path"_s, file.path}, {u"data"_s, nullptr}}));
    _server->calling(SERVER_METHOD_NAME, {wanted});
}

void OndemandDataLoadAction::answered(const Answer& answer)
{
    if (_reader)
        return;
    if (answer.isError || !answer.value.isList())
        return readOneByOne();
    const auto files = asked();
    for (const FsoInfo& file : files)
        take(file, dataOf(file, answer.value));
    count(files.size());
    if (!_server)  // whoever heard of the progress has ended it
        return;
    if (_loaded == _files.size())
        finish();
    else
        askForNext();
}

// One by one

void OndemandDataLoadAction::readOneByOne()
{
    OndemandData::getInstance()->init();
    _loaded = 0;
    _reader = make<SharedObjectManager>(_server);
    _reader->addEventListener(SharedObjectManager::DID_GET_DATA, {this, &Self::didRead});
    _reader->addEventListener(SharedObjectManager::ERROR, {this, &Self::fail});
    readNext();
}

void OndemandDataLoadAction::readNext()
{
    if (_loaded == _files.size())
        return finish();
    const FsoInfo& file = _files[_loaded];
    if (file.path.isEmpty() && file.type != FsoInfo::VIDEO)
        takeOne({});
    else
        _reader->getData(file.path);
}

void OndemandDataLoadAction::didRead(Event& event)
{
    takeOne(event.value());
}

void OndemandDataLoadAction::takeOne(const Value& data)
{
    take(_files[_loaded], data);
    count(1);
    if (_server)
        readNext();
}

// What has come

void OndemandDataLoadAction::take(const FsoInfo& file, const Value& data)
{
    switch (file.type) {
    case FsoInfo::VIDEO: return OndemandDataUtil::addVideo(data);
    case FsoInfo::SCENE:
        return data.size() > 0 ? OndemandDataUtil::addScenes(data) : OndemandDataUtil::addDefaultScenes();
    case FsoInfo::WB: return OndemandDataUtil::addWhiteboard(data);
    case FsoInfo::PAGE: return OndemandDataUtil::addPage(data);
    default: return OndemandDataUtil::addChat(data);
    }
}

void OndemandDataLoadAction::count(std::size_t files)
{
    _loaded += files;
    dispatchEvent(make<OndemandLoadDataProgressEvent>(static_cast<int>(_loaded), static_cast<int>(_files.size())));
}

void OndemandDataLoadAction::finish()
{
    if (OndemandData::getInstance()->recTimes.empty())
        return fail();  // there is nothing to play
    destroy();
    dispatchEvent(make<OndemandLoadDataEvent>(OndemandLoadDataEvent::DID_COMPLETE));
}

void OndemandDataLoadAction::fail()
{
    destroy();
    dispatchEvent(make<OndemandLoadDataEvent>(OndemandLoadDataEvent::DID_ERROR));
}

}  // namespace aulivo
