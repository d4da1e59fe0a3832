#pragma once

namespace aulivo {

/// What a scroll panel asks its content.
class IQZScrollContent {
public:
    virtual ~IQZScrollContent() = default;

    /// False: the scroll extent is the content's own size, not that of all it shows.
    [[nodiscard]] virtual bool autoScrollSize() const = 0;
    virtual void setAutoScrollSize(bool automatic) = 0;
};

}  // namespace aulivo
