#pragma once

#include "ui/QZScreen.h"

namespace aulivo {

/// A button for everything that can be shown.
class GalleryScreen final : public QZScreen {
public:
    void open(const QString& name);

protected:
    void initialize() override;
    void draw() override;

private:
    void add(const QString& name, const std::function<void()>& show);

    std::vector<std::pair<QString, std::function<void()>>> _shows;
    std::vector<std::shared_ptr<Component>> _buttons;
};

}  // namespace aulivo
