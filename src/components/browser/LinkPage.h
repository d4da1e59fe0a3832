#pragma once

#include "runtime/platform/WebPage.h"

namespace aulivo {

class QZLabel;
class QZLabelButton;
class QZScrollPanel;

/// Where no engine can be trusted with foreign pages: shows the whole address, and hands it to the system's browser
/// when the user wants to.
class LinkPage final : public WebPage {
public:
    void load(const QString& url) override;
    [[nodiscard]] QString title() const override;

protected:
    void initialize() override;
    void draw() override;

private:
    QString _url;  // as the browser gets it
    std::shared_ptr<QZLabel> _address;
    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<QZLabelButton> _button;
};

}  // namespace aulivo
