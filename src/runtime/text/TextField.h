#pragma once

#include "runtime/display/Node.h"
#include "runtime/text/TextFormat.h"

namespace aulivo {

/// A text, shown or edited. Its measures are right as soon as text, format or width are set, on stage or not.
/// Dispatches "change" when the user edits, "link" with the rest of an "event:" target, and key and focus events.
class TextField final : public Node {
public:
    enum class AutoSize { None, Left, Center };  ///< none: the box stays and cuts its text

    TextField();
    ~TextField() override;

    [[nodiscard]] QString text() const;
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
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;
    [[nodiscard]] bool contentContains(QPointF point) const override;

private:
    struct TextState;
    std::unique_ptr<TextState> _textState;
};

}  // namespace aulivo
