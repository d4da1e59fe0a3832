#pragma once

#include "runtime/display/Node.h"
#include "runtime/text/TextFormat.h"

class QInputMethodQueryEvent;

namespace aulivo {

class PointerEvent;
class TextLayout;

/// A text, shown or edited. Its measures are right as soon as text, format or width are set, on stage or not.
/// Hears keys and focus; asks for the focus when a press on an editable field ends.
class TextField final : public Node {
public:
    static inline const QString change = QStringLiteral("change");  ///< the user has edited it
    static inline const QString link = QStringLiteral("link");      ///< with the rest of an "event:" target; bubbles

    enum class AutoSize { None, Left, Center };  ///< none: the box stays and cuts its text

    TextField();
    ~TextField() override;

    [[nodiscard]] QString text() const;  ///< as it stands, with the word that is being composed
    void setText(const QString& text);
    /// Knows font (color, size), a href, br and character references; everything else is shown as it stands or dropped.
    void setHtmlText(const QString& html);
    [[nodiscard]] QString htmlText() const;
    [[nodiscard]] const TextFormat& format() const;
    void setFormat(const TextFormat& format);  ///< of the whole text and of what comes later

    void setAutoSize(AutoSize mode);
    [[nodiscard]] AutoSize autoSize() const;
    void setMultiline(bool multiline);
    [[nodiscard]] bool isMultiline() const;
    void setWordWrap(bool wrap);  ///< at the field's width
    [[nodiscard]] bool isWordWrap() const;

    // The field's box, and inside it, behind a margin on each side, the laid-out text
    [[nodiscard]] double width() const override;
    [[nodiscard]] double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    [[nodiscard]] double textWidth() const;
    [[nodiscard]] double textHeight() const;
    [[nodiscard]] int lineCount() const;
    static constexpr double margin = 2;

    // Editing
    void setEditable(bool editable);
    [[nodiscard]] bool isEditable() const;
    void setPassword(bool dots);
    [[nodiscard]] bool isPassword() const;
    void setMaxChars(int units);  ///< 16-bit units; 0: no limit
    [[nodiscard]] int maxChars() const;
    void selectAll();

    bool embedFonts = false;  ///< stored only: fonts are found by family

protected:
    void initialize() override;
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;
    bool handleInput(QEvent& event) override;
    void leftStage() override;

private:
    struct TextState;

    void textChanged();
    void resized();
    void renewEditor();
    void makeEditor(const QString& text);
    void endComposing() const;  ///< in this field
    void placeOnStage(QInputMethodQueryEvent& query) const;
    void setFocused(bool focused);
    void pressed(const PointerEvent& event);
    void pressEnded(const PointerEvent& event);
    void moved(const PointerEvent& event);
    void clicked(const PointerEvent& event);
    void passOn(const PointerEvent& event, int type);
    [[nodiscard]] const TextLayout& layout() const;

    std::unique_ptr<TextState> _textState;
};

}  // namespace aulivo
