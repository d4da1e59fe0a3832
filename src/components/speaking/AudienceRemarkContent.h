#pragma once

#include "app/AulivoContent.h"
#include "app/Text.h"

namespace aulivo {

class PropertyChangeEvent;

/// Base of the windows that lead a member of the audience to the floor. They decline by themselves once the room has
/// another use for its picture, and go when the user speaks.
class AudienceRemarkContent : public AulivoContent {
public:
    explicit AudienceRemarkContent(Text description, bool hasCancelButton = false);

    void destroy() override;

    static void disagree();  ///< closes them, and tells the hosts

protected:
    void createChildrens() override;
    void placeInMiddle(const std::vector<Component*>& rows, double gap);  ///< one below the other

    std::shared_ptr<QZLabel> descLabel;

private:
    void onPublishing(PropertyChangeEvent& event);
    void onSharing();
    void onRole();

    Text _description;
};

}  // namespace aulivo
