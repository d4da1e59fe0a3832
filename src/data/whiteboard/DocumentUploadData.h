#pragma once

#include <QStringList>

#include "data/wire.h"

namespace aulivo {

/// A document of this user has been converted into pages.
class DocumentUploadData final : public Object {
public:
    static std::shared_ptr<DocumentUploadData> create(const Value& data)  ///< of {code, path, comment}
    {
        if (data.isNothing())
            return nullptr;
        auto document = make<DocumentUploadData>();
        document->code = data["code"].toInt32();
        for (const Value& path : data["path"].items())
            document->paths.append(wire::text(path));
        for (const Value& comment : data["comment"].items())
            document->comments.append(wire::text(comment));
        return document;
    }

    int code = 9999;  ///< 1: success
    QStringList paths;
    QStringList comments;  ///< one a page
};

}  // namespace aulivo
