#pragma once

#include <memory>
#include <vector>

namespace aulivo {

class Component;

/// The components on stage that are drawn at the next frame.
class DrawQueue {
public:
    static void add(const std::shared_ptr<Component>& component);

private:
    void drawAll();

    std::vector<std::weak_ptr<Component>> _waiting;
};

}  // namespace aulivo
