/*
 * Shows text on the stage, and either lets the user edit it or follow its links. Without an editor
 * the field lays out and paints its own styled text, and a click looks for a link. With one, the
 * editor holds the current text, paints it and gets keys and pointer, and reports back through two
 * callbacks. Changes to text or look end in textChanged(), which drops the layout, fits the box
 * where it follows the text, and goes on to resized(). A word being composed is ended before the
 * text or the editor is replaced.
 */
#include "runtime/text/TextField.h"

#include <QEvent>
#include <QFontMetricsF>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QStyleHints>
#include <algorithm>

#include "runtime/display/ScrollWindow.h"
#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Browser.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/TextEditor.h"
#include "runtime/text/TextLayout.h"
#include "runtime/time/Pulse.h"

namespace aulivo {
namespace {

QPointF middleOf(const Node& node)
{
    return node.toStage({node.width() / 2, node.height() / 2});
}

/// Whether a tap would reach it there: nothing covers it.
bool isOpen(const Node& node, const Node& within)
{
    return node.contains(within.nodeAt(within.fromStage(middleOf(node))).get());
}

/// A form may have to scroll for it.
bool canBeShown(const Node& node)
{
    // The node has to be on a stage, which is used without a check.
    if (isOpen(node, *node.stage()))
        return true;
    for (const Node* around = node.parent(); around; around = around->parent()) {
        const auto* window = dynamic_cast<const ScrollWindow*>(around);
        // If the window doesn't show the middle of the node, scrolling may bring it in. Then only
        // what covers it inside the content counts, and the window itself has to be reachable in
        // the same way. If the middle does lie in the window, something else hides the node, and
        // the search goes on outwards.
        if (window && window->content() && !around->hitTest(middleOf(node)))
            return isOpen(node, *window->content()) && canBeShown(*around);
    }
    return false;
}

// Goes depth first in the order of the children, a node before what it contains. The tab key
// follows this order, not the places on the stage.
void collectFields(const Node& node, std::vector<std::shared_ptr<Node>>& fields)
{
    for (int i = 0; i < node.childCount(); ++i) {
        const auto child = node.childAt(i);
        const auto* field = dynamic_cast<const TextField*>(child.get());
        if (field && field->isEditable() && canBeShown(*field))
            fields.push_back(child);
        collectFields(*child, fields);
    }
}

/// In the middle, if it isn't seen wholly: what it asks for stands beside it.
void scrollTo(const Node& node)
{
    for (Node* around = node.parent(); around; around = around->parent()) {
        auto* window = dynamic_cast<ScrollWindow*>(around);
        if (!window)
            continue;
        // Measured anew for each window, from the inside out, since scrolling an inner one has
        // moved the node in those around it.
        const QRectF place = node.boundsIn(around);
        if (place.top() < 0 || place.bottom() > around->height())
            window->scrollBy(place.center().y() - around->height() / 2);
    }
}

/// The tab key leads from field to field, and ends at the last one.
bool goToNextField(const TextField& from, const QEvent& event)
{
    if (event.type() != QEvent::KeyPress || !from.stage())
        return false;
    const int key = static_cast<const QKeyEvent&>(event).key();
    if (key != Qt::Key_Tab && key != Qt::Key_Backtab)
        return false;
    std::vector<std::shared_ptr<Node>> fields;
    collectFields(*from.stage(), fields);
    // Turned round, the same search for the one behind serves for going back.
    if (key == Qt::Key_Backtab)
        std::ranges::reverse(fields);
    const auto here = std::ranges::find(fields, &from, &std::shared_ptr<Node>::get);
    // The key counts as handled although the focus stays, so the editor doesn't get a tab to put
    // into the text.
    if (here == fields.end() || here + 1 == fields.end())
        return true;
    const auto& next = *(here + 1);
    scrollTo(*next);  // before the keyboard gets its room
    from.stage()->setFocus(next);
    return true;
}

// Arrow keys carry no text and don't count. Paste is asked for by itself, as its keys needn't
// carry text either.
bool changesText(const QEvent& event)
{
    if (event.type() != QEvent::KeyPress)
        return false;
    const auto& key = static_cast<const QKeyEvent&>(event);
    return !key.text().isEmpty() || key.matches(QKeySequence::Paste);
}

}  // namespace

struct TextField::TextState {
    // Isn't kept up while the user types: with an editor, text() asks that one, and
    // setEditable(false) brings the text back here.
    StyledText text;
    // The markup last set. Empty once plain text is set or the user edits, and that is how the two
    // cases are told apart.
    QString html;
    TextFormat format;
    AutoSize autoSize = AutoSize::None;
    bool multiline = false;
    bool wordWrap = false;
    // The outer size; text and editor lie inside it by the margin on each side.
    QSizeF box{100, 100};
    mutable TextLayout layout;
    mutable bool isLaidOut = false;  // done when somebody looks or measures

    bool password = false;
    int maxChars = 0;
    // Shared, so that whoever hands it an event can hold it while a listener has the field replace
    // it.
    std::shared_ptr<TextEditor> editor;  // while the field is editable
    std::shared_ptr<Pulse> caretTimer;   // while it has the focus
};

TextField::TextField() : _textState(std::make_unique<TextState>()) {}

TextField::~TextField() = default;

void TextField::initialize()
{
    addEventListener(PointerEvent::press, {this, &TextField::pressed});
    addEventListener(PointerEvent::pressEnd, {this, &TextField::pressEnded});
    addEventListener(PointerEvent::move, {this, &TextField::moved});
    addEventListener(PointerEvent::click, {this, &TextField::clicked});
    addEventListener(FocusEvent::focusIn, {this, [this] { setFocused(true); }});
    addEventListener(FocusEvent::focusOut, {this, [this] {
                                                // The caret timer is gone before listeners hear that
                                                // the keyboard leaves.
                                                setFocused(false);
                                                if (isEditable())
                                                    dispatchEvent(make<FocusEvent>(FocusEvent::keyboardDeactivate));
                                            }});
}

// Text and look

QString TextField::text() const
{
    return _textState->editor ? _textState->editor->text() : _textState->text.text;
}

void TextField::setText(const QString& text)
{
    // The same text goes through if it came from markup, because its colours and links have to go.
    if (_textState->html.isEmpty() && text == this->text())
        return;
    endComposing();
    _textState->text = {text, {}};
    _textState->html.clear();
    if (_textState->editor)
        _textState->editor->setText(text);
    textChanged();
}

void TextField::setHtmlText(const QString& html)
{
    // Empty markup isn't skipped: the stored markup is empty after setText("abc") too, and the
    // text still has to be cleared.
    if (!html.isEmpty() && html == _textState->html)
        return;
    // Comes before the markup is stored, since an edit reported by the editor clears it.
    endComposing();
    _textState->html = html;
    _textState->text = StyledText::fromHtml(html);
    // The editor takes the bare text, so colours and links aren't seen while the field is
    // editable.
    if (_textState->editor)
        _textState->editor->setText(_textState->text.text);
    textChanged();
}

QString TextField::htmlText() const
{
    return _textState->html.isEmpty() ? text().toHtmlEscaped() : _textState->html;
}

const TextFormat& TextField::format() const
{
    return _textState->format;
}

void TextField::setFormat(const TextFormat& format)
{
    if (format == _textState->format)
        return;
    _textState->format = format;
    if (_textState->editor)
        _textState->editor->setFormat(format);
    textChanged();
}

void TextField::setAutoSize(AutoSize mode)
{
    _textState->autoSize = mode;
    textChanged();
}

TextField::AutoSize TextField::autoSize() const
{
    return _textState->autoSize;
}

void TextField::setMultiline(bool multiline)
{
    if (multiline == _textState->multiline)
        return;
    _textState->multiline = multiline;
    // Whether the editor has one line or several is settled when it is made, so it takes a new
    // one.
    renewEditor();
    textChanged();
}

bool TextField::isMultiline() const
{
    return _textState->multiline;
}

void TextField::setWordWrap(bool wrap)
{
    if (wrap == _textState->wordWrap)
        return;
    _textState->wordWrap = wrap;
    renewEditor();
    textChanged();
}

bool TextField::isWordWrap() const
{
    return _textState->wordWrap;
}

/// Measures anew, and takes the size of the text where the field follows it.
void TextField::textChanged()
{
    // Has to come first: textWidth() and textHeight() below would otherwise measure the old
    // layout.
    _textState->isLaidOut = false;
    if (_textState->autoSize != AutoSize::None) {
        const double before = _textState->box.width();
        // With word wrap the width is given and only the height follows the text.
        const double width = _textState->wordWrap ? before : textWidth() + 2 * margin;
        if (_textState->autoSize == AutoSize::Center)
            setX(x() + (before - width) / 2);
        _textState->box = {width, textHeight() + 2 * margin};
    }
    resized();
}

const TextLayout& TextField::layout() const
{
    TextLayout& layout = _textState->layout;
    // Marks the layout as done and arranges it only if it wasn't, so measuring and painting can
    // both ask for it freely.
    if (!std::exchange(_textState->isLaidOut, true)) {
        const bool wraps = _textState->wordWrap && _textState->multiline;
        const StyledText& text = _textState->text;
        // With an editor this serves for measuring only. It takes in the word being composed,
        // which the stored text lacks.
        layout.arrange(_textState->editor ? StyledText{this->text(), {}} : text, _textState->format,
                       wraps ? std::optional(_textState->box.width() - 2 * margin) : std::nullopt);
    }
    return layout;
}

// Measures

double TextField::width() const
{
    return _textState->box.width();
}

double TextField::height() const
{
    return _textState->box.height();
}

void TextField::setWidth(double width)
{
    if (width == _textState->box.width())
        return;
    _textState->box.setWidth(width);
    // Another width breaks wrapped lines elsewhere, so they are measured again. Without wrap the
    // layout stays, and a field that follows its text keeps the width set here until textChanged()
    // runs next.
    if (_textState->wordWrap)
        textChanged();
    else
        resized();
}

void TextField::setHeight(double height)
{
    if (height == _textState->box.height())
        return;
    _textState->box.setHeight(height);
    resized();
}

void TextField::resized()
{
    if (_textState->editor)
        _textState->editor->setSize({width() - 2 * margin, height() - 2 * margin});
    contentChanged();
}

double TextField::textWidth() const
{
    return layout().width();
}

double TextField::textHeight() const
{
    if (_textState->editor && text().isEmpty())
        return QFontMetricsF(fonts::find(format())).height();  // the line that waits for the first letter
    return layout().height();
}

int TextField::lineCount() const
{
    return layout().lineCount();
}

// Drawing

void TextField::paintContent(QPainter& painter) const
{
    painter.save();
    // Cuts off what is larger than the box, and keeps any clip already set by narrowing it.
    painter.setClipRect(contentBounds(), Qt::IntersectClip);
    if (_textState->editor) {
        // The editor draws from its own corner and aligns the text itself, so it needs only the
        // shift.
        painter.translate(margin, margin);
        _textState->editor->paint(painter);
    } else {
        layout().paint(painter, {margin, margin}, width() - 2 * margin);
    }
    painter.restore();
}

QRectF TextField::contentBounds() const
{
    return {{0, 0}, _textState->box};
}

// Editing

void TextField::setEditable(bool editable)
{
    if (editable == isEditable())
        return;
    endComposing();
    if (editable) {
        makeEditor(_textState->text.text);
    } else {
        // Has to happen before the editor goes, because text() reads from it. The runs are left
        // empty, as an edited text has none.
        _textState->text = {text(), {}};
        _textState->editor.reset();
    }
    textChanged();
}

bool TextField::isEditable() const
{
    return _textState->editor != nullptr;
}

void TextField::setPassword(bool dots)
{
    _textState->password = dots;
    renewEditor();
}

bool TextField::isPassword() const
{
    return _textState->password;
}

void TextField::setMaxChars(int units)
{
    _textState->maxChars = units;
    renewEditor();
}

int TextField::maxChars() const
{
    return _textState->maxChars;
}

void TextField::selectAll()
{
    if (_textState->editor)
        _textState->editor->selectAll();
}

// The new editor gets the text alone: caret, selection and steps to undo stay behind with the old
// one. Without an editor there is nothing to do, since makeEditor() reads the current settings
// later.
void TextField::renewEditor()
{
    endComposing();
    if (_textState->editor)
        makeEditor(_textState->editor->text());
}

// Goes through the stage, and does nothing if no word is being composed or the field isn't on one.
void TextField::endComposing() const
{
    if (_textState->editor && _textState->editor->isComposing() && stage())
        stage()->endComposing();
}

void TextField::makeEditor(const QString& text)
{
    _textState->editor = std::make_shared<TextEditor>(
        TextEditor::Options{_textState->multiline, _textState->wordWrap, _textState->password, _textState->maxChars});
    TextEditor& editor = *_textState->editor;
    // The format comes before the size, because the editor adds the leading to its height. The
    // callbacks are set after the text, so filling the editor isn't reported as an edit.
    editor.setFormat(_textState->format);
    editor.setText(text);
    editor.setSize({width() - 2 * margin, height() - 2 * margin});
    editor.onRepaint = [this] {
        contentChanged(contentBounds());
        // The timer exists only while the field has the focus. The input method is then told to
        // ask again where the caret is.
        if (_textState->caretTimer)
            QGuiApplication::inputMethod()->update(Qt::ImQueryInput);
    };
    editor.onEdited = [this] {
        // Markup no longer matches what was typed. It is cleared and the field measured before
        // listeners to the change run, so they see the new state.
        _textState->html.clear();
        textChanged();
        dispatchEvent(change);
    };
    // The field keeps the focus when its editor is replaced, but the new editor has to be told.
    if (_textState->caretTimer)
        editor.setFocused(true);
}

bool TextField::handleInput(QEvent& event)
{
    const auto editor = _textState->editor;  // a listener to "change" may have the field make another one
    // Comes before the editor, which would otherwise get the tab key itself.
    if (editor && goToNextField(*this, event))
        return true;
    if (changesText(event))
        endComposing();  // what a keyboard on the screen composes stays before what real keys add
    if (!editor || !editor->handle(event))
        return false;
    if (event.type() == QEvent::InputMethodQuery)
        placeOnStage(static_cast<QInputMethodQueryEvent&>(event));
    return true;
}

/// Input methods open their lists beside the caret, which the editor knows in its own units only.
void TextField::placeOnStage(QInputMethodQueryEvent& query) const
{
    for (const auto place : {Qt::ImCursorRectangle, Qt::ImAnchorRectangle, Qt::ImInputItemClipRectangle}) {
        if (!(query.queries() & place))
            continue;
        // The editor's corner lies inside the field by the margin. Both corners are then taken to
        // the stage, so a scaled field gives a scaled rectangle.
        const QRectF own = query.value(place).toRectF().translated(margin, margin);
        query.setValue(place, QRectF(toStage(own.topLeft()), toStage(own.bottomRight())));
    }
}

void TextField::setFocused(bool focused)
{
    if (!_textState->editor)
        return;
    _textState->editor->setFocused(focused);
    // Dropped on losing the focus, and also before a new one is made, so that two never run.
    _textState->caretTimer.reset();
    if (!focused)
        return;
    // The editor has the caret blink but, unseen, tells nobody
    const int flashTime = QGuiApplication::styleHints()->cursorFlashTime();
    // The flash time is a whole round of on and off, so each half needs a repaint: 1000 gives 500.
    // If blinking is turned off it is 0, and the lower bound makes that 250.
    _textState->caretTimer = make<Pulse>(std::max(flashTime / 2, 250));
    _textState->caretTimer->addEventListener(Timer::timer, {this, [this] { contentChanged(contentBounds()); }});
    _textState->caretTimer->start();
}

void TextField::leftStage()
{
    // Off the stage there is nothing to repaint, so the caret timer must not run on.
    setFocused(false);
}

void TextField::pressed(const PointerEvent& event)
{
    endComposing();  // the caret goes elsewhere
    passOn(event, QEvent::MouseButtonPress);
}

/// Takes the focus only now: the press may have begun to scroll what lies around.
void TextField::pressEnded(const PointerEvent& event)
{
    passOn(event, QEvent::MouseButtonRelease);
    if (isEditable() && stage())
        stage()->setFocus(share(this));
}

void TextField::moved(const PointerEvent& event)
{
    // A move matters to the editor only while it draws out a selection.
    if (event.isButtonHeld())
        passOn(event, QEvent::MouseMove);
}

void TextField::passOn(const PointerEvent& event, int type)
{
    // The copy holds the editor while its callbacks run. Its own origin is at the margin, so that
    // is taken off the place.
    if (const auto editor = _textState->editor)
        editor->pointer(type, event.localPosition() - QPointF(margin, margin), event.isButtonHeld());
}

void TextField::clicked(const PointerEvent& event)
{
    if (_textState->editor)
        return;
    // Offset and width are the same as in paintContent(), so the link is looked for where it was
    // drawn.
    const QString target = layout().linkAt(event.localPosition() - QPointF(margin, margin), width() - 2 * margin);
    static const QString own = "event:";
    // "event:help" stays in the program and dispatches a link event with "help"; other targets go
    // to the browser, and an empty one does nothing.
    if (target.startsWith(own))
        dispatchEvent(make<Event>(link, target.mid(own.size()), true));
    else if (!target.isEmpty())
        browser::open(target);
}

}  // namespace aulivo
