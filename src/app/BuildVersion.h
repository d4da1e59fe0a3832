#pragma once

#include "runtime/http/HttpLoader.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The version of the package, as "assets/buildVersion.xml" names it. Dispatches "complete", or the reader's error.
class BuildVersion final : public Singleton<BuildVersion, EventSource> {
public:
    static inline const QString COMPLETE = QStringLiteral("complete");

    using Singleton::Singleton;

    void load();
    [[nodiscard]] const QString& version() const { return _version; }  ///< empty unless it could be read

private:
    std::shared_ptr<HttpLoader> _loader;
    QString _version;
};

}  // namespace aulivo
