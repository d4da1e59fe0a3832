#pragma once

#include <QHash>

#include "runtime/kit/Component.h"
#include "runtime/kit/ControlState.h"

namespace aulivo {

/// What a control wears: a node for each of its states, of which one is shown, stretched to the skin's size.
/// Derived skins fill their states in `createStates`. One skin serves one control.
class Skin : public Component {
public:
    void setState(const QString& state);
    [[nodiscard]] const QString& state() const { return _state; }
    [[nodiscard]] std::shared_ptr<Node> stateNode(const QString& state) const;  ///< none if it was given none

    void setSize(double width, double height) override;
    /// Where the control puts its content.
    [[nodiscard]] virtual QRectF layoutRect() const { return {0, 0, drawnWidth(), drawnHeight()}; }

protected:
    void initialize() override;  ///< fills the states, shows "up" and takes its size

    virtual void createStates() {}
    void setStateNode(const QString& state, const std::shared_ptr<Node>& node);  ///< one node may serve many states

    // The skin is drawn larger by its offsets than the size it is given and reports
    [[nodiscard]] double drawnWidth() const { return width() + widthOffset; }
    [[nodiscard]] double drawnHeight() const { return height() + heightOffset; }
    double widthOffset = 0;
    double heightOffset = 0;

private:
    QHash<QString, std::shared_ptr<Node>> _nodes;
    std::shared_ptr<Node> _shown;
    QString _state = ControlState::up;
};

}  // namespace aulivo
