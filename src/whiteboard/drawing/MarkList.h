#pragma once

#include <QRectF>
#include <functional>
#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// The marks of a page, in the order of drawing. Each has one part or more; those of others may lie between them.
class MarkList {
public:
    using Layer = std::shared_ptr<IWhitebordDataRender>;
    using Make = std::function<Layer()>;

    struct Part {
        int number = 0;  ///< higher than that of all before it; never given again
        int mark = 0;
        Make make;
        Layer layer;  ///< none: it is made when it is needed
        double estimate = 0;
        std::optional<QRectF> area;  ///< on the page; none: it may still grow

        [[nodiscard]] Layer look() const { return layer ? layer : make(); }
        [[nodiscard]] double effort() const { return layer ? layer->effort() : estimate; }  ///< of painting it
    };

    void add(const Layer& mark);
    bool addPart(const Layer& before, const Layer& part);  ///< of the same mark; false once that has gone
    /// A mark that takes no time until it is looked at, and about what each of its parts then does.
    void addLater(std::vector<Make> parts, double effort);
    std::vector<Part> undo();  ///< takes away the latest mark, and returns all its parts
    void forget(int upTo);     ///< the parts with these numbers
    void clear() { _parts.clear(); }
    /// For another page, with layers of its own: there these marks stay as they are now.
    [[nodiscard]] MarkList copy();

    static constexpr int last = std::numeric_limits<int>::max();
    [[nodiscard]] std::span<const Part> parts(int after = 0, int upTo = last) const;  ///< by their numbers
    [[nodiscard]] std::span<Part> parts(int after = 0, int upTo = last);
    [[nodiscard]] bool isTooLong() const;  ///< to be kept whole

private:
    Part& push(int mark);

    std::vector<Part> _parts;
    int _lastNumber = 0;
    int _lastMark = 0;
};

}  // namespace aulivo
