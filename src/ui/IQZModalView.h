#pragma once

namespace aulivo {

/// What the modal layer tells its view.
class IQZModalView {
public:
    virtual ~IQZModalView() = default;

    virtual void willModal() = 0;
    virtual void didModal() = 0;
    virtual void willCloseModal() = 0;
    virtual void didCloseModal() = 0;
};

}  // namespace aulivo
