#pragma once

#include "data/settings/Setting.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

/// The file that holds the present document's pages.
class DocumentRecDataCongiguration {
public:
    static void create(const Value& fsoPath)
    {
        current()._documentFsoName = settings::toText(fsoPath["document"][0]["file"]);
    }
    [[nodiscard]] static QString documentFsoName() { return current()._documentFsoName; }  ///< empty: there is none

private:
    static DocumentRecDataCongiguration& current()
    {
        return *Singletons::get<DocumentRecDataCongiguration>(
            [] { return std::make_shared<DocumentRecDataCongiguration>(); });
    }

    QString _documentFsoName;
};

}  // namespace aulivo
