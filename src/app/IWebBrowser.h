#pragma once

#include "app/AulivoContent.h"

namespace aulivo {

/// A web page inside the client. Dispatches "close" when the user has closed it.
class IWebBrowser : public AulivoContent {
public:
    using AulivoContent::AulivoContent;

    static inline const QString CLOSE = QStringLiteral("close");

    virtual void show(const QString& url) = 0;
    virtual void close() = 0;
};

}  // namespace aulivo
