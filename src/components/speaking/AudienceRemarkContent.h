#pragma once

#include "app/AulivoContent.h"
#include "app/Text.h"

namespace aulivo {

/// Base of the windows that lead a member of the audience to the floor. The AudienceRemarkGuide opens and closes them.
class AudienceRemarkContent : public AulivoContent {
public:
    explicit AudienceRemarkContent(Text description);

protected:
    void createChildrens() override;
    void placeInMiddle(const std::vector<Component*>& rows, double gap);  ///< one below the other

    std::shared_ptr<QZLabel> descLabel;

private:
    Text _description;
};

}  // namespace aulivo
