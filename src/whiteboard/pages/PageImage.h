#pragma once

#include "runtime/display/FetchedPicture.h"

namespace aulivo {

class ErrorEvent;

/// The picture behind a page, as large as it can be in the middle of its box. Its width and height are those of the
/// box. Dispatches an ImageLoadResultEvent when it has come or failed.
class PageImage : public Node {
public:
    PageImage(QString url, QSizeF box) : _url(std::move(url)), _box(box) {}

    [[nodiscard]] const QString& url() const { return _url; }
    [[nodiscard]] double width() const override { return _box.width(); }
    [[nodiscard]] double height() const override { return _box.height(); }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    void initialize() override;
    virtual void pictureCame() = 0;
    virtual void pictureFailed(const ErrorEvent& error) = 0;

    void load();
    void fit();
    [[nodiscard]] FetchedPicture& picture() const { return *_picture; }

private:
    QString _url;
    QSizeF _box;
    std::shared_ptr<FetchedPicture> _picture = make<FetchedPicture>();
};

}  // namespace aulivo
