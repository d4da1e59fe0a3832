#pragma once

#include <QPointF>
#include <QRectF>
#include <QTransform>
#include <optional>
#include <vector>

#include "runtime/display/Filter.h"
#include "runtime/display/Graphics.h"
#include "runtime/event/EventSource.h"

class QEvent;
class QPainter;

namespace aulivo {

class Stage;

/// One thing of the display tree: its own drawing and, above it, its children, index 0 lowest.
/// Works the same on and off the stage. A parent owns its children; a child taken out keeps its state.
/// Hears pointer and key events beside those of its own.
class Node : public EventSource {
public:
    static inline const QString added = QStringLiteral("added");      ///< to a parent; bubbles
    static inline const QString removed = QStringLiteral("removed");  ///< its parent still holds it; bubbles
    static inline const QString addedToStage = QStringLiteral("addedToStage");
    static inline const QString removedFromStage = QStringLiteral("removedFromStage");

    Node();
    ~Node() override;

    // Place and look, in the parent's units; fractions are kept
    [[nodiscard]] double x() const;
    [[nodiscard]] double y() const;
    [[nodiscard]] QPointF position() const;
    virtual void setX(double x);
    virtual void setY(double y);
    virtual void setPosition(double x, double y);
    /// The extent of all that the node draws and holds; setting it stretches the node.
    [[nodiscard]] virtual double width() const;
    [[nodiscard]] virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);
    [[nodiscard]] double scaleX() const;
    [[nodiscard]] double scaleY() const;
    virtual void setScaleX(double scale);
    virtual void setScaleY(double scale);
    [[nodiscard]] double alpha() const;
    void setAlpha(double alpha);
    [[nodiscard]] bool isVisible() const;
    virtual void setVisible(bool visible);
    [[nodiscard]] const QString& name() const;
    void setName(const QString& name);

    // The tree
    [[nodiscard]] Node* parent() const;
    [[nodiscard]] Stage* stage() const;                 ///< none while the node is not shown anywhere
    void addChild(const std::shared_ptr<Node>& child);  ///< on top; a child already here moves to the top
    void addChildAt(const std::shared_ptr<Node>& child, int index);
    void removeChild(const Node* child);
    std::shared_ptr<Node> removeChildAt(int index);
    [[nodiscard]] int childCount() const;
    [[nodiscard]] std::shared_ptr<Node> childAt(int index) const;       ///< none outside the range
    [[nodiscard]] int childIndex(const Node* child) const;              ///< -1: no child of this node
    [[nodiscard]] bool contains(const Node* node) const;                ///< true for the node itself and all below it
    [[nodiscard]] virtual bool keepsChildren() const { return false; }  ///< then taking one out is an error

    // Drawing
    [[nodiscard]] Graphics& graphics();  ///< drawn below the children
    /// In the node's own units; what lies outside is neither seen nor hit.
    void setClipRect(std::optional<QRectF> rect);
    [[nodiscard]] std::optional<QRectF> clipRect() const;
    /// Its drawn shape, with its own transform, cuts this node; it is not painted.
    void setMask(const std::shared_ptr<Node>& mask);
    [[nodiscard]] std::shared_ptr<Node> mask() const;
    void setFilters(std::vector<Filter> filters);
    [[nodiscard]] const std::vector<Filter>& filters() const;
    bool cacheAsBitmap = false;  ///< stored only: the painter caches as it sees fit

    // Pointer input
    void setPointerEnabled(bool enabled);          ///< for the node itself
    void setPointerChildrenEnabled(bool enabled);  ///< for all below it
    [[nodiscard]] bool isPointerEnabled() const;
    [[nodiscard]] bool arePointerChildrenEnabled() const;
    void setHitArea(const std::shared_ptr<Node>& area);  ///< its shape stands in for this node's; may be invisible
    [[nodiscard]] QPointF pointerPosition() const;       ///< in the node's own units, at any time
    void startDrag(std::optional<QRectF> bounds = {});   ///< follows the pointer, within the parent's units
    void stopDrag();

    // Geometry
    [[nodiscard]] QTransform transform() const;  ///< from the node's own units to its parent's
    [[nodiscard]] QPointF toStage(QPointF own) const;
    [[nodiscard]] QPointF fromStage(QPointF onStage) const;
    [[nodiscard]] QRectF bounds() const;                     ///< of all that is drawn, in the node's own units
    [[nodiscard]] QRectF boundsIn(const Node* space) const;  ///< the same in another node's units
    /// By the drawn shape of the whole subtree, as cut by clips and masks.
    [[nodiscard]] bool hitTest(QPointF onStage) const;
    [[nodiscard]] std::shared_ptr<Node> nodeAt(QPointF own) const;  ///< topmost node that takes the pointer there

protected:
    // What a node shows beside its graphics: text, pictures, video. All in its own units.
    virtual void paintContent(QPainter& painter) const;
    [[nodiscard]] virtual QRectF contentBounds() const;
    [[nodiscard]] virtual bool contentContains(QPointF point) const;
    /// Where the content hides all that lies below it.
    [[nodiscard]] virtual QRectF opaqueBounds() const { return {}; }
    /// For a focused node: what Qt has to say about keys and input methods. True when it was taken.
    virtual bool handleInput(QEvent& /*event*/) { return false; }
    void contentChanged();                    ///< in look and shape
    void contentChanged(const QRectF& area);  ///< only the look of this part; the shape stays

    // What layouts go by
    /// The node's own shape, or place, shape or number of its children. By default its size changes with them.
    virtual void insideChanged() { outsideChanged(); }
    void outsideChanged();  ///< its size or place, or how its parent shall treat it

    virtual void enteredStage() {}  ///< before "addedToStage"
    virtual void leftStage() {}     ///< after "removedFromStage"

    [[nodiscard]] std::vector<std::shared_ptr<EventSource>> eventParents() const override;

private:
    friend class Painter;
    friend class Stage;
    struct State;
    enum class Change {
        Look,   ///< within the same outline
        Shape,  ///< of what is drawn
        Place   ///< of the whole node, which stays as it is
    };

    template <class Step>
    void placeChanges(Step step, bool isNone);
    void shapeChanged();
    /// The area is in the node's own units; none: all of it.
    void markDirty(Change change, const std::optional<QRectF>& area = {}) const;

    void enterStage(Stage* stage);
    void takeStage(Stage* stage);
    void announceEntering();
    void announceLeaving();
    void leaveStage();

    [[nodiscard]] QTransform transformToStage() const;
    [[nodiscard]] bool shapeContains(QPointF own) const;
    [[nodiscard]] bool isWithinCuts(QPointF own) const;
    [[nodiscard]] bool drawsAt(QPointF own) const;
    [[nodiscard]] QPainterPath outline() const;  ///< of the whole subtree
    [[nodiscard]] QRectF contentArea() const;    ///< the bounds of the content, as long as nobody tells of a change

    std::unique_ptr<State> _state;
};

}  // namespace aulivo
