#pragma once

namespace aulivo {

/// What the popover layer tells its view.
class IQZPopoverView {
public:
    virtual ~IQZPopoverView() = default;

    virtual void willPopover() = 0;
    virtual void didPopover() = 0;
    virtual void willClosePopover() = 0;
    virtual void didClosePopover() = 0;
};

}  // namespace aulivo
