#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QstaffManager;
class QstaffPanel;
class ScrollPane;

/// Lies unseen over a whole room and lets every touch through. Its room tells it of each tap; the right row of them
/// opens the panel of the service's staff.
class QstaffComponent : public QZContainer {
public:
    enum AuthKey { LEFT = 37, RIGHT = 39 };
    static const std::vector<int> AUTH_KEYS;  ///< a setting of the build; empty: the panel stays shut

    void addAuthKey();  ///< a tap where the pointer was last

    void setSize(double width, double height) override;
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] virtual std::shared_ptr<QstaffManager> createManager() const = 0;
    [[nodiscard]] virtual std::shared_ptr<QstaffPanel> createPanel() const = 0;

private:
    void show();
    void addPanel();
    void centerPanel();
    void hide();

    std::shared_ptr<QstaffManager> _manager;
    std::shared_ptr<QstaffPanel> _panel;
    std::shared_ptr<ScrollPane> _scrollPane;  // around the panel on phones
};

}  // namespace aulivo
