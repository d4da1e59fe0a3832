/*
 * Looks through the visible nodes of a stage for faults in the layout and returns them as readable
 * lines. One walk from the top down narrows the visible area at each clip, checks texts and
 * controls on the way, and collects those that pass for a later comparison of each text with each
 * control. At the end all containers are laid out anew, and whatever moves by that had been
 * forgotten. This step changes the tree, so it has to come last.
 */
#include "walk/Inspector.h"

#include <cxxabi.h>

#include "runtime/input/PointerEvent.h"
#include "runtime/kit/Control.h"
#include "runtime/kit/List.h"
#include "runtime/kit/Picker.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/text/TextField.h"
#include "skins/SkinBase.h"
#include "ui/QZScrollPanel.h"
#include "ui/ScrollLabel.h"

namespace aulivo::testing {
namespace {

// In units of the stage; smaller deviations are not told.
constexpr double tolerance = 2;

template <class... Classes>
bool isOneOf(const Node& node)
{
    return (dynamic_cast<const Classes*>(&node) || ...);
}

QRectF onStage(const Node& node, const QRectF& own)
{
    // A mirrored or turned node can swap the corners, which would give a negative size;
    // normalized() puts them right.
    return QRectF(node.toStage(own.topLeft()), node.toStage(own.bottomRight())).normalized();
}

QString placeOf(const QRectF& area)
{
    return u"%1,%2 %3×%4"_s.arg(area.x(), 0, 'f', 0)
        .arg(area.y(), 0, 'f', 0)
        .arg(area.width(), 0, 'f', 0)
        .arg(area.height(), 0, 'f', 0);
}

/// What may cover controls: it leaves with a tap, or when its work is done.
bool goesByItself(const QString& cover)
{
    // Compares with the path from nameOf(), so what lies inside such a cover counts as well, as
    // long as the cover is among the last four names.
    return cover.contains(u"QZNotifyWindow"_s) || cover.contains(u"QstaffPanel"_s) || cover.contains(u"ChapterRow"_s) ||
           cover.contains(u"QidHideSpinner"_s) || cover.contains(u"CameraListComponent/SkinnableComponent"_s);
}

// look() has to run before findOverlaps(), which only compares what it has collected. The nodes
// are kept as plain pointers, so the tree must not change in between.
class Inspection {
public:
    explicit Inspection(const Stage& stage) : _stage(stage) {}

    /// `seen`: the part of the stage that shows what lies here.
    void look(const Node& node, QRectF seen, bool canScroll = false)
    {
        if (!node.isVisible() || node.alpha() <= 0)
            return;
        // Handed down to all that lies within: what can be scrolled into view may lie outside it
        // now.
        canScroll = canScroll || isOneOf<ScrollPane, QZScrollPanel, List, Picker>(node);
        if (const auto clip = node.clipRect())
            seen &= onStage(node, *clip);
        if (const auto* text = dynamic_cast<const TextField*>(&node))
            return check(*text, seen, canScroll);
        // Passed over with all its children, so a text inside that is wider than the label is not
        // told.
        if (isOneOf<ScrollLabel>(node))
            return;
        if (const auto* control = dynamic_cast<const Control*>(&node))
            check(*control, seen, canScroll);
        // Controls are searched, too, as their captions and inner controls are checked on their
        // own.
        for (int i = 0; i < node.childCount(); ++i)
            look(*node.childAt(i), seen, canScroll);
    }

    /// Titles and the buttons beside them, for instance.
    void findOverlaps()
    {
        for (const auto& [text, box] : _texts) {
            for (const auto& [control, area] : _controls) {
                const QRectF shared = box & area;
                // A button's own caption lies on it by intention.
                const bool isPart = control->contains(text);
                // Both sides of the shared area count: 100×2 is let pass, 3×3 is told.
                if (!isPart && std::min(shared.width(), shared.height()) > tolerance)
                    tell(*text, box, u"“%1” shares its place with "_s.arg(text->text().left(40)) + nameOf(*control));
            }
        }
    }

    QStringList findings;

private:
    void tell(const Node& node, const QRectF& area, const QString& what)
    {
        findings.append(u"%1 at %2 %3"_s.arg(nameOf(node), placeOf(area), what));
    }

    void check(const TextField& text, const QRectF& seen, bool canScroll)
    {
        // Empty fields show nothing, and what is typed into the others may well be longer than
        // they are.
        if (text.text().trimmed().isEmpty() || text.isEditable())
            return;
        const double width = text.textWidth() + 2 * TextField::margin;
        const double height = text.textHeight() + 2 * TextField::margin;
        const QRectF box = onStage(text, {0, 0, text.width(), text.height()});
        const QString quote = u"“"_s + text.text().left(40) + u"”"_s;
        // A text that does not fit is told once and then left out of the further checks.
        if (width > text.width() + tolerance || height > text.height() + tolerance)
            return tell(text, box, quote + u" needs %1×%2"_s.arg(width, 0, 'f', 0).arg(height, 0, 'f', 0));
        constexpr double edge = TextField::margin + tolerance;
        // Where the letters are, not the whole field, which may be far higher than its text.
        // Margins cancel out in the height, so a text 20 high leaves 16.
        const QRectF inner = onStage(
            text,
            QRectF(0, 0, text.width(), text.textHeight() + 2 * TextField::margin).adjusted(edge, edge, -edge, -edge));
        if (!canScroll && !seen.contains(inner))
            tell(text, box, quote + u" runs out of "_s + placeOf(seen));
        // Only the visible part can collide with a control. Texts on passing covers are left out,
        // as they lie over controls for a while.
        if (const QString name = nameOf(text); !goesByItself(name) && !name.contains(u"TextLayer"_s))
            _texts.emplace_back(&text, inner & seen);
    }

    void check(const Control& control, const QRectF& seen, bool canScroll)
    {
        // Without a listener for clicks or presses it does not matter whether a control can be
        // reached.
        const bool canBeTouched =
            control.isEnabled() && control.isPointerEnabled() &&
            (control.hasEventListener(PointerEvent::click) || control.hasEventListener(PointerEvent::press));
        const QRectF area = onStage(control, {0, 0, control.width(), control.height()});
        if (!canBeTouched || area.isEmpty())
            return;
        // Scrolled out of view, so a touch at its centre would rightly meet something else.
        if (canScroll && !seen.contains(area.center()))
            return;
        if (!canScroll && !seen.contains(area.adjusted(tolerance, tolerance, -tolerance, -tolerance)))
            return tell(control, area, u"lies outside "_s + placeOf(seen));
        // Asks the stage what a touch at the centre would meet, which has to be the control or
        // something inside it.
        const auto touched = _stage.nodeAt(area.center());
        const bool isPart = dynamic_cast<const Control*>(control.parent());  // a slider's track, below its knob
        // For a part of another control, any node of that parent will do.
        const Node& whole = isPart ? *control.parent() : static_cast<const Node&>(control);
        if (touched && goesByItself(nameOf(*touched)))
            return;
        if (!touched || !whole.contains(touched.get()))
            return tell(control, area, u"is covered by "_s + (touched ? nameOf(*touched) : u"nothing"_s));
        if (!nameOf(control).contains(u"ControlPanelComponent"_s))  // players' bars come over the picture, and go
            _controls.emplace_back(&control, area & seen);
    }

    const Stage& _stage;
    std::vector<std::pair<const TextField*, QRectF>> _texts;
    std::vector<std::pair<const Control*, QRectF>> _controls;
};

using Places = std::vector<std::pair<std::shared_ptr<Node>, QRectF>>;

// Places are relative to the parent, so a container that moves is told alone and not with all that
// it holds. Hidden nodes are left out with their children.
void notePlaces(const Node& parent, Places& places)
{
    for (int i = 0; i < parent.childCount(); ++i) {
        const auto child = parent.childAt(i);
        if (!child->isVisible())
            continue;
        places.emplace_back(child, QRectF(child->x(), child->y(), child->width(), child->height()));
        notePlaces(*child, places);
    }
}

/// From the bottom up, as containers place what others hold, too.
void layOutAll(const Node& parent)
{
    // Hidden containers are laid out as well, as they can affect the visible ones around them.
    for (int i = 0; i < parent.childCount(); ++i) {
        const auto child = parent.childAt(i);
        layOutAll(*child);
        if (const auto container = std::dynamic_pointer_cast<QZContainerBase>(child))
            container->layout();
    }
}

/// Containers are passed over while nothing seems to have changed in them.
QStringList findForgotten(const Node& shown)
{
    // Places are noted first and compared after the layout. A node that was at 10,20 and is at
    // 10,30 now is told with both.
    Places before;
    notePlaces(shown, before);
    layOutAll(shown);
    QStringList findings;
    for (const auto& [node, place] : before) {
        if (const QRectF now(node->x(), node->y(), node->width(), node->height()); now != place)
            findings.append(u"%1 at %2 belongs to %3"_s.arg(nameOf(*node), placeOf(place), placeOf(now)));
    }
    return findings;
}

}  // namespace

QString nameOf(const Node& node)
{
    int status = 0;
    // The demangled name is allocated with malloc, so it has to be released with free and not
    // delete.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, &status), &std::free);
    QStringList names{QString::fromUtf8(name.get()).section(u"::"_s, -1)};
    // Climbs until the stage or a QZScreen, which both would only repeat in every name.
    if (node.parent() && !dynamic_cast<const Stage*>(node.parent()) && names[0] != u"QZScreen")
        names.prepend(nameOf(*node.parent()));
    // The parent's name is a path already, so it is joined and cut again: A/B/C/D with E below it
    // becomes B/C/D/E.
    return names.join(u'/').section(u'/', -4);
}

QStringList inspect(const Stage& stage, const Node& shown)
{
    Inspection inspection(stage);
    // The whole stage is visible at first; clips on the way down take from it.
    inspection.look(shown, {0, 0, stage.width(), stage.height()});
    inspection.findOverlaps();
    return inspection.findings + findForgotten(shown);
}

}  // namespace aulivo::testing
