#pragma once

#include "runtime/time/Timer.h"
#include "ui/QZContainer.h"

namespace aulivo {

class CheckBox;
class LiveQuickEnqueteDataManager;
class LiveQuickEnquetePanelModel;
class QuickEnquetePanelModelEvent;
class SkinnableComponent;

/// The answers to a poll as buttons. Who changes an answer waits five seconds until the new one goes out.
class LiveQuickEnqueteAnswerPanelComponent final : public QZContainer {
public:
    LiveQuickEnqueteAnswerPanelComponent(std::uint32_t buttonCount, bool useYesNo);

    void layout() override;

protected:
    void initialize() override;

private:
    [[nodiscard]] QStringList getButtonCaptions() const;
    void addButton(const QString& answer);
    void choose(const QString& answer);
    void select(const QString& answer);
    void enableButtons();

    // A changed answer
    void holdBack(QuickEnquetePanelModelEvent& event);
    void endWaiting();
    void sendHeldBack();
    void placeSpinner();

    std::uint32_t _buttonCount;
    bool _useYesNo;
    std::shared_ptr<LiveQuickEnquetePanelModel> _model;
    std::shared_ptr<LiveQuickEnqueteDataManager> _poll;
    std::vector<std::pair<QString, std::shared_ptr<CheckBox>>> _buttons;
    QSizeF _face{1, 1};  // of a button, where there is room
    QString _selected;
    QString _heldBack;
    std::shared_ptr<Timer> _wait;
    std::shared_ptr<SkinnableComponent> _spinner;
};

}  // namespace aulivo
