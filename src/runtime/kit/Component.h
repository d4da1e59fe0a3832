#pragma once

#include <QStringList>

#include "runtime/display/Node.h"
#include "runtime/kit/LayoutProperty.h"

namespace aulivo {

/// How a layout container reads a child's layout size.
enum class SizeUnit { Percent, Pixels };
/// Whether a sized child is also stretched across the flow.
enum class SizeMode { Both, FlowOnly };
/// What a layout container does with a child.
enum class Containment { Contained, Background, Uncontained, DockedLeft, DockedTop, DockedRight, DockedBottom };

/// Base of controls, containers and views: a node with a size of its own, drawn once a frame after it has changed.
/// A scale changes how it looks and where it is hit, not its size.
class Component : public Node {
public:
    /// What can be marked for drawing. Components may add texts of their own.
    struct Mark {
        static inline const QString all = QStringLiteral("all");
        static inline const QString size = QStringLiteral("size");
        static inline const QString position = QStringLiteral("position");
        static inline const QString state = QStringLiteral("state");
    };

    [[nodiscard]] double width() const override { return _width; }
    [[nodiscard]] double height() const override { return _height; }
    void setWidth(double width) override { setSize(width, height()); }
    void setHeight(double height) override { setSize(width(), height); }
    virtual void setSize(double width, double height) { takeSize(width, height); }

    [[nodiscard]] bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled);  ///< off: no pointer input, neither for its children

    /// Has the component drawn at the next frame, or at the first one after it has come onto the stage.
    void invalidate(const QString& mark = Mark::all);
    [[nodiscard]] bool isInvalid(const QString& mark = Mark::all) const;  ///< marked so, or wholly
    virtual void drawNow();                                               ///< what is marked; all when nothing is

    /// Lets go of what the component uses elsewhere. May be called twice; afterwards the component can still be shown
    /// and heard.
    virtual void destroy() {}

    // How a layout container treats this child; read at its next layout
    template <class T>
    using Property = LayoutProperty<Component, T>;
    Property<double> layoutSize{this, 0};  ///< along the flow; 0: the child keeps its own
    Property<SizeUnit> sizeUnit{this, SizeUnit::Percent};
    Property<SizeMode> sizeMode{this, SizeMode::Both};
    Property<Containment> containment{this, Containment::Contained};

protected:
    void insideChanged() override {}  ///< the size is the component's own

    /// Stores and marks the size without what `setSize` does further.
    void takeSize(double width, double height);

    /// Brings the look up to date; `isInvalid` tells what has changed. What this marks again, here or in other
    /// components, is drawn in the same frame.
    virtual void draw() {}
    virtual void onAdded() {}  ///< the component has come onto the stage

    void enteredStage() override;

private:
    friend class DrawQueue;
    template <class Owner, class T>
    friend class LayoutProperty;

    void layoutPropertyChanged();
    void drawMarked();

    double _width = 0;
    double _height = 0;
    QStringList _marks{Mark::all};
    QStringList _drawing;  // the marks that the present draw step works off
    bool _enabled = true;
    bool _inputWhenEnabled = true;
    bool _childrenInputWhenEnabled = true;
};

}  // namespace aulivo
