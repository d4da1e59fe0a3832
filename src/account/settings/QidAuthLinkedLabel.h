#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;

/// A line of text of which a part leads to a web page: what stands between the first two "%%".
class QidAuthLinkedLabel final : public QZContainer {
public:
    QidAuthLinkedLabel(QString text, QString url) : _text(std::move(text)), _url(std::move(url)) {}

protected:
    void initialize() override;

private:
    QString _text;
    QString _url;
};

}  // namespace aulivo
