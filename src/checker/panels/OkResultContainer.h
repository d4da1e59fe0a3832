#pragma once

#include "checker/panels/BaseResultContainer.h"

namespace aulivo {

class CheckerMessageBox;

/// Seminars can be watched, with some advice.
class OkResultContainer final : public BaseResultContainer {
public:
    void setDescription(const QString& advice);

protected:
    void initialize() override;
    void fitParts() override;

private:
    std::shared_ptr<CheckerMessageBox> _messageContainer;
};

}  // namespace aulivo
