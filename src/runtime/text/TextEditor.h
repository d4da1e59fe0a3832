#pragma once

#include <QRectF>
#include <QString>
#include <functional>
#include <memory>

#include "runtime/text/TextFormat.h"

class QEvent;
class QLineEdit;
class QPainter;
class QWidget;

namespace aulivo {

/// An editing widget that is never shown itself: it is handed the user's input and drawn into the stage, so that
/// selecting, copying and input methods work as people know them.
class TextEditor {
public:
    struct Options {
        bool multiline = false;
        bool wordWrap = false;  ///< of several lines
        bool password = false;
        int maxChars = 0;  ///< 16-bit units; 0: no limit
    };

    explicit TextEditor(const Options& options);
    ~TextEditor();
    TextEditor(const TextEditor&) = delete;
    TextEditor& operator=(const TextEditor&) = delete;

    [[nodiscard]] QString text() const;  ///< as it stands, with what is being composed
    [[nodiscard]] bool isComposing() const { return !_composed.isEmpty(); }
    void setText(const QString& text);
    void setFormat(const TextFormat& format);
    void setSize(QSizeF size);
    void selectAll();

    void setFocused(bool focused);
    bool handle(QEvent& event);  ///< keys and input methods; true when the editor took it
    void pointer(int eventType, QPointF position, bool buttonHeld);  ///< a QEvent type, in the editor's own units
    void paint(QPainter& painter);

    std::function<void()> onEdited;   ///< by the user
    std::function<void()> onRepaint;  ///< the caret, the selection or the text look different

private:
    bool paste(QLineEdit& line);
    void formatParagraphs();
    [[nodiscard]] QWidget* surface() const;

    std::unique_ptr<QWidget> _widget;
    bool _multiline;
    int _maxChars;
    QString _composed;  // at the caret; not yet in the widget's text
    bool _isEdited = false;
    TextFormat _format;
};

}  // namespace aulivo
