#pragma once

#include "components/player/ChapterRow.h"
#include "ui/HidableContainer.h"

namespace aulivo {

class OndemandChapterListComponentModel;
class QZScrollPanel;

/// The scenes of a recording with their chapters, in the order of playing; what plays is coloured. A tap on one plays
/// from there; any tap closes the list, which is told by a ControlPanelEvent.
class OndemandChapterListComponent final : public HidableContainer {
public:
    OndemandChapterListComponent() : HidableContainer(true) {}

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void createChapterList();
    void didUpdateChapterData();

    std::shared_ptr<OndemandChapterListComponentModel> _model;
    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<QZContainer> _content;
    std::vector<std::shared_ptr<ChapterRow>> _rows;
};

}  // namespace aulivo
