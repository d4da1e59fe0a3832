#include "runtime/text/TextEditor.h"

#include <QClipboard>
#include <QCoreApplication>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QTextEdit>
#include <algorithm>
#include <cmath>

#include "runtime/text/Fonts.h"

namespace aulivo {
namespace {

QLineEdit* lineIn(const std::unique_ptr<QWidget>& widget)
{
    return qobject_cast<QLineEdit*>(widget.get());
}

QTextEdit* pageIn(const std::unique_ptr<QWidget>& widget)
{
    return qobject_cast<QTextEdit*>(widget.get());
}

std::unique_ptr<QWidget> makeLine(const TextEditor::Options& options)
{
    auto line = std::make_unique<QLineEdit>();
    line->setFrame(false);
    line->setTextMargins(-2, -1, -2, -1);  // the widget keeps that much free by itself
    if (options.password)
        line->setEchoMode(QLineEdit::Password);
    if (options.maxChars > 0)
        line->setMaxLength(options.maxChars);
    return line;
}

std::unique_ptr<QWidget> makePage(const TextEditor::Options& options)
{
    auto page = std::make_unique<QTextEdit>();
    page->setLineWrapMode(options.wordWrap ? QTextEdit::WidgetWidth : QTextEdit::NoWrap);
    page->setFrameShape(QFrame::NoFrame);
    page->setAcceptRichText(false);
    page->document()->setDocumentMargin(0);
    page->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    page->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    page->viewport()->setAutoFillBackground(false);
    return page;
}

Qt::Alignment alignmentOf(const TextFormat& format)
{
    switch (format.align) {
    case TextFormat::Align::Center: return Qt::AlignHCenter;
    case TextFormat::Align::Right: return Qt::AlignRight;
    case TextFormat::Align::Left: break;
    }
    return Qt::AlignLeft;
}

/// Takes back so many units of what has just been typed: they stand in front of the caret.
void cutTyped(QTextEdit& page, qsizetype units)
{
    if (units <= 0)
        return;
    const QSignalBlocker quiet(page);
    QTextCursor cursor = page.textCursor();
    const auto start = cursor.position() - units;
    while (cursor.position() > start && cursor.movePosition(QTextCursor::PreviousCharacter, QTextCursor::KeepAnchor)) {
    }
    cursor.joinPreviousEditBlock();  // undone together
    cursor.removeSelectedText();
    cursor.endEditBlock();
}

/// Mails and web pages put them into a text to steer how it runs and breaks. Joiners aren't among them: they make other
/// letters.
bool isUnseenMark(QChar c)
{
    constexpr QStringView others = u"\u00AD\u061C\u200B\u200E\u200F\u2060\uFEFF";
    return (c >= u'\u202A' && c <= u'\u202E') || (c >= u'\u2066' && c <= u'\u2069') || others.contains(c);
}

/// Line ends, marks and blanks around a text come along unseen when it is copied. A line takes no ends, and the others
/// only where the rest doesn't need their room.
void fit(QInputMethodEvent& typed, const QLineEdit& line)
{
    const auto isLineEnd = [](QChar c) { return QStringView(u"\n\r\u2028\u2029").contains(c); };
    QString text = typed.commitString();
    while (!text.isEmpty() && isLineEnd(text.back()))
        text.chop(1);
    text.remove(0, std::ranges::find_if_not(text, isLineEnd) - text.begin());
    std::ranges::replace_if(text, isLineEnd, QChar(u' '));
    const auto replaced = line.selectedText().size() + typed.replacementLength();
    const auto room = line.maxLength() - line.text().size() + replaced;
    if (text.size() > room)
        text.removeIf(isUnseenMark);
    if (text.size() > room)
        text = text.trimmed();
    typed.setCommitString(text, typed.replacementStart(), typed.replacementLength());
}

/// Undone by itself is what follows a move of the caret, or takes the place of a selection.
void beginStepToUndo(QLineEdit& line)
{
    if (line.hasSelectedText())
        return;
    const int caret = line.cursorPosition();
    line.home(false);
    line.setCursorPosition(caret);
}

/// Qt puts the caret a place too far when it has redone a step, even behind the end of the text. Only undoing the next
/// one leads to where that began. And where a single letter was replaced, Qt takes it for selected still, though it has
/// gone: the next one typed would remove another.
void goWhereNextStepBegins(QLineEdit& line)
{
    const QSignalBlocker quiet(line);
    if (line.isRedoAvailable()) {
        line.redo();
        line.undo();
    }
    if (line.selectionStart() < 0)
        line.deselect();
}

bool asksFor(QKeySequence::StandardKey what, const QEvent& event)
{
    return event.type() == QEvent::KeyPress && static_cast<const QKeyEvent&>(event).matches(what);
}

}  // namespace

TextEditor::TextEditor(const Options& options)
    : _widget(options.multiline ? makePage(options) : makeLine(options)),
      _multiline(options.multiline),
      _maxChars(options.maxChars)
{
    _widget->setAttribute(Qt::WA_DontShowOnScreen);
    _widget->setAttribute(Qt::WA_TranslucentBackground);
    _widget->setContextMenuPolicy(Qt::NoContextMenu);
    QPalette palette = _widget->palette();
    palette.setColor(QPalette::Base, Qt::transparent);
    palette.setColor(QPalette::Window, Qt::transparent);
    _widget->setPalette(palette);

    const auto repaint = [this] {
        if (onRepaint)
            onRepaint();
    };
    const auto edited = [this, repaint] {
        _isEdited = true;
        repaint();
    };
    if (QLineEdit* line = lineIn(_widget)) {
        QObject::connect(line, &QLineEdit::textChanged, line, edited);
        QObject::connect(line, &QLineEdit::selectionChanged, line, repaint);
        QObject::connect(line, &QLineEdit::cursorPositionChanged, line, repaint);
    } else {
        QTextEdit* page = pageIn(_widget);
        QObject::connect(page, &QTextEdit::textChanged, page, [maxChars = options.maxChars, page, edited] {
            if (maxChars > 0)
                cutTyped(*page, page->toPlainText().size() - maxChars);
            edited();
        });
        QObject::connect(page, &QTextEdit::selectionChanged, page, repaint);
        QObject::connect(page, &QTextEdit::cursorPositionChanged, page, repaint);
    }
}

TextEditor::~TextEditor() = default;

QString TextEditor::text() const
{
    QString text = _multiline ? pageIn(_widget)->toPlainText() : lineIn(_widget)->text();
    if (!isComposing())
        return text;
    const auto caret = _multiline ? pageIn(_widget)->textCursor().position() : lineIn(_widget)->cursorPosition();
    const auto room = _maxChars > 0 ? std::max<qsizetype>(_maxChars - text.size(), 0) : _composed.size();
    return text.insert(caret, _composed.left(room));
}

void TextEditor::setText(const QString& text)
{
    const QSignalBlocker quiet(_widget.get());
    _composed.clear();
    if (_multiline)
        pageIn(_widget)->setPlainText(text);
    else
        lineIn(_widget)->setText(text);
    formatParagraphs();
}

void TextEditor::setFormat(const TextFormat& format)
{
    _format = format;
    _widget->setFont(fonts::find(format));
    QPalette palette = _widget->palette();
    palette.setColor(QPalette::Text, QColor::fromRgb(format.colour));
    _widget->setPalette(palette);
    if (QLineEdit* line = lineIn(_widget))
        line->setAlignment(alignmentOf(format) | Qt::AlignTop);
    formatParagraphs();
}

/// The lines of a page lie as they do when it is only shown.
void TextEditor::formatParagraphs()
{
    if (!_multiline)
        return;
    const QSignalBlocker quiet(_widget.get());
    QTextDocument* document = pageIn(_widget)->document();
    QTextBlockFormat paragraph;
    paragraph.setAlignment(alignmentOf(_format));
    paragraph.setLineHeight(_format.leading, QTextBlockFormat::LineDistanceHeight);
    QTextCursor all(document);
    all.select(QTextCursor::Document);
    all.setBlockFormat(paragraph);
    document->clearUndoRedoStacks();
}

void TextEditor::setSize(QSizeF size)
{
    // Behind the last letter there is room for the caret, and below the last line of a page what lies between lines.
    constexpr double caret = 1;
    const double below = _multiline ? _format.leading : 0;
    _widget->resize(QSizeF(std::ceil(size.width() + caret), std::ceil(size.height() + below)).toSize());
}

void TextEditor::selectAll()
{
    if (_multiline)
        pageIn(_widget)->selectAll();
    else
        lineIn(_widget)->selectAll();
}

void TextEditor::setFocused(bool focused)
{
    QFocusEvent event(focused ? QEvent::FocusIn : QEvent::FocusOut, Qt::OtherFocusReason);
    QCoreApplication::sendEvent(_widget.get(), &event);
}

bool TextEditor::handle(QEvent& event)
{
    event.setAccepted(true);
    if (event.type() == QEvent::InputMethodQuery)
        return QCoreApplication::sendEvent(_widget.get(), &event) && event.isAccepted();
    QLineEdit* const line = lineIn(_widget);
    if (line && asksFor(QKeySequence::Paste, event))
        return paste(*line);

    const QString before = text();
    bool stoodThere = false;  // a composed word, before it is handed over
    if (event.type() == QEvent::InputMethod) {
        auto& typed = static_cast<QInputMethodEvent&>(event);
        if (line)
            fit(typed, *line);
        stoodThere = isComposing() || typed.commitString().isEmpty();
        _composed = typed.preeditString();
    }
    _isEdited = false;
    const bool isTaken = QCoreApplication::sendEvent(_widget.get(), &event) && event.isAccepted();
    if (line && asksFor(QKeySequence::Redo, event))
        goWhereNextStepBegins(*line);
    if (onRepaint)
        onRepaint();
    if (onEdited && (text() != before || (_isEdited && !stoodThere)))
        onEdited();
    return isTaken;
}

bool TextEditor::paste(QLineEdit& line)
{
    beginStepToUndo(line);
    QInputMethodEvent pasted;
    pasted.setCommitString(QGuiApplication::clipboard()->text());
    const bool isTaken = handle(pasted);
    beginStepToUndo(line);
    return isTaken;
}

void TextEditor::pointer(int eventType, QPointF position, bool buttonHeld)
{
    const auto type = static_cast<QEvent::Type>(eventType);
    QMouseEvent event(type, position, position, type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                      buttonHeld ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
    QCoreApplication::sendEvent(surface(), &event);
    if (onRepaint)
        onRepaint();
}

/// What shows the text and takes the pointer.
QWidget* TextEditor::surface() const
{
    return _multiline ? pageIn(_widget)->viewport() : _widget.get();
}

void TextEditor::paint(QPainter& painter)
{
    surface()->render(&painter, {}, {}, {});
}

}  // namespace aulivo
