/*
 * Builds a document from a wire record and registers its pictures with the WhiteboardStatusManager
 * while constructing. create() writes such a record from a converter's result and goes through the
 * same constructor.
 */
#include "whiteboard/input/PreuploadDocumentData.h"

#include "data/settings/LiveDefine.h"
#include "data/whiteboard/DocumentUploadData.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

PreuploadDocumentData::PreuploadDocumentData(const Value& data)
    : name(wire::text(data["name"])), isFolder(data["isFolder"].truth())
{
    const auto status = WhiteboardStatusManager::getInstance();
    // Without "files" the record itself describes the single picture, and the member files stays
    // empty.
    if (!data.has(u"files"_s)) {
        status->pushPreuploadImageData(ImageData(data));
        return;
    }
    for (const Value& file : data["files"].items())
        status->pushPreuploadImageData(files.emplace_back(file));
}

std::shared_ptr<PreuploadDocumentData> PreuploadDocumentData::create(const DocumentUploadData& result,
                                                                     const QString& name)
{
    const auto settings = LiveDefine::getInstance();
    // The picture addresses start with the image server from these settings.
    if (!settings)
        return nullptr;
    Value files = Value::list();
    // Comments are matched to paths by position. A key "a/b" gives the server's address followed
    // by "a/b.jpg".
    for (int i = 0; const QString& key : result.paths) {
        files.append(Value::record({{u"file"_s, settings->imageStoreServer() + key + u".jpg"_s},
                                    {u"fileKey"_s, key},
                                    {u"isSwf"_s, false},
                                    {u"comment"_s, result.comments.value(i++)}}));
    }
    return make<PreuploadDocumentData>(Value::record({{u"name"_s, name}, {u"isFolder"_s, 1}, {u"files"_s, files}}));
}

}  // namespace aulivo
