/*
 * Loads the files of _files from front to back, with _loaded as the place reached. After
 * connecting, each call asks for the next batch, and its answer is taken in, counted and followed
 * by another call until none is left. If the call fails or its answer is no list, the loading
 * starts over with the first file and reads single shared objects instead. Both ways meet in take,
 * count and finish.
 */
#include "ondemand/loading/OndemandDataLoadAction.h"

#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/loading/OndemandDataUtil.h"
#include "ondemand/loading/OndemandLoadDataProgressEvent.h"

namespace aulivo {

using Self = OndemandDataLoadAction;

namespace {

/// Of a file among those that one call has brought; nothing when it isn't there. Some servers name the files in a way
/// of their own, but keep the order.
Value dataOf(std::span<const FsoInfo> files, std::size_t place, const Value& answer)
{
    const auto isAnswerTo = [](const FsoInfo& file, const Value& item) {
        return item["type"].toInt32() == file.type && item["path"].toText() == file.path;
    };
    const FsoInfo& file = files[place];
    for (const Value& item : answer.items()) {
        if (isAnswerTo(file, item))
            return item["data"];
    }
    const Value item = answer[static_cast<int>(place)];
    // An item in the right place may still belong to another file of this call: if page A is
    // missing and page B stands first, A must come out empty rather than get B's data.
    const bool isOthers = std::ranges::any_of(files, [&](const FsoInfo& other) { return isAnswerTo(other, item); });
    return item["type"].toInt32() == file.type && !isOthers ? item["data"] : Value();
}

}  // namespace

void OndemandDataLoadAction::run()
{
    const auto define = OndemandDefine::getInstance();
    const auto center = OndemandServerConnectionManager::center();
    _files = FsoInfo::all();
    center->addResultHandler(SERVER_METHOD_NAME, {this, &Self::answered});
    connect(center, define->centerServerUrl() + u'/' + define->userHash(), {ConnectionType::MODE_DATA});
}

void OndemandDataLoadAction::destroy()
{
    // Needs the server, which the base class lets go of below.
    if (server())
        server()->removeResultHandler(SERVER_METHOD_NAME, {this, &Self::answered});
    AbstractLoadFsoAction::destroy();
}

void OndemandDataLoadAction::connectionFailed(ConnectionManagerEvent& event)
{
    // A failed call is the sign for reading one by one; once that has begun, a further one is
    // ignored.
    if (event.reason() != LiveServerConnectionErrorReason::ERROR_CALL_FAILED)
        AbstractLoadFsoAction::connectionFailed(event);
    else if (!_readsOneByOne)
        readOneByOne();
}

// Several at once

std::span<const FsoInfo> OndemandDataLoadAction::asked() const
{
    // With 23 files the batches hold 10, 10 and 3.
    return std::span(_files).subspan(_loaded, std::min(PARAREL_LENGTH, _files.size() - _loaded));
}

void OndemandDataLoadAction::askForNext()
{
    auto wanted = Value::list();
    for (const FsoInfo& file : asked())
        wanted.append(Value::record({{u"type"_s, file.type}, {u"path"_s, file.path}, {u"data"_s, nullptr}}));
    server()->calling(SERVER_METHOD_NAME, {wanted});
}

void OndemandDataLoadAction::answered(const Answer& answer)
{
    // A late answer would otherwise be counted on top of the files that are now read singly.
    if (_readsOneByOne)
        return;
    if (answer.isError || !answer.value.isList())
        return readOneByOne();
    const auto files = asked();
    for (std::size_t place = 0; place < files.size(); ++place)
        take(files[place], dataOf(files, place, answer.value));
    count(files.size());
    if (!server())  // whoever heard of the progress has ended it
        return;
    if (_loaded == _files.size())
        finish();
    else
        askForNext();
}

// One by one

void OndemandDataLoadAction::readOneByOne()
{
    // Batches may have been taken in already. Pages and chat messages are appended, so without a
    // fresh OndemandData they would be there twice.
    OndemandData::getInstance()->init();
    _loaded = 0;
    _readsOneByOne = true;
    readNext();
}

void OndemandDataLoadAction::readNext()
{
    if (_loaded == _files.size())
        return finish();
    const FsoInfo& file = _files[_loaded];
    // No path means no content, yet the file is still taken in so that an empty page keeps its
    // index. Only the video is asked for regardless.
    if (file.path.isEmpty() && file.type != FsoInfo::VIDEO)
        didLoadFso({});
    else
        getFsoData(file.path);
}

void OndemandDataLoadAction::didLoadFso(const Value& data)
{
    take(_files[_loaded], data);
    count(1);
    if (server())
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
    // Holds only scenes that are played, so it is also empty when each recorded scene is left out.
    if (OndemandData::getInstance()->recTimes.empty())
        sendError();  // there is nothing to play
    else
        complete();
}

}  // namespace aulivo
