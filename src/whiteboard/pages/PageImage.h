#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class ErrorEvent;

/// A picture behind a page, as large as it can be in the middle of its box. Its width and height are those of the box.
/// Dispatches an ImageLoadResultEvent when the picture has come or failed, always in a later turn.
class PageImage : public Node {
public:
    [[nodiscard]] const QString& url() const { return _url; }
    [[nodiscard]] double width() const override { return _box.width(); }
    [[nodiscard]] double height() const override { return _box.height(); }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    PageImage(QString url, QSizeF box) : _url(std::move(url)), _box(box) {}

    /// What is on its way: it dispatches "complete" or an ErrorEvent.
    void expect(const std::shared_ptr<Node>& content);
    virtual void contentCame() = 0;
    virtual void contentFailed(const ErrorEvent& error) = 0;
    virtual void fit();
    [[nodiscard]] QSizeF box() const { return _box; }

private:
    QString _url;
    QSizeF _box;
};

}  // namespace aulivo
