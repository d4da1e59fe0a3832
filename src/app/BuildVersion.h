#pragma once

#include "runtime/http/HttpLoader.h"

namespace aulivo {

/// The version of the package, as "assets/buildVersion.xml" names it. Dispatches "complete", or the reader's error.
class BuildVersion final : public EventSource {
    struct Key {};

public:
    static inline const QString COMPLETE = QStringLiteral("complete");

    explicit BuildVersion(Key) {}
    static std::shared_ptr<BuildVersion> getInstance();

    void load();
    [[nodiscard]] const QString& version() const { return _version; }  ///< empty unless it could be read

private:
    std::shared_ptr<HttpLoader> _loader;
    QString _version;
};

}  // namespace aulivo
