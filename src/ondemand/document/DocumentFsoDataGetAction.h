#pragma once

#include "ondemand/loading/AbstractLoadFsoAction.h"

namespace aulivo {

/// Reads the file of a document into DocumentData.
class DocumentFsoDataGetAction final : public AbstractLoadFsoAction {
public:
    void run() override;

protected:
    void didConnect() override;
    void didLoadFso(const Value& data) override;
};

}  // namespace aulivo
