#pragma once

#include <QPagedPaintDevice>
#include <QPainter>

#include "runtime/object/Callback.h"

namespace aulivo {

class Node;

/// Pages on their way to a printer, as pictures.
class PrintJob {
public:
    explicit PrintJob(QPagedPaintDevice& printer);  ///< throws Error when the printer doesn't take it

    [[nodiscard]] QSizeF printableSize() const;
    void addPage(const Node& page);  ///< at its own scale, from the corner of the paper

private:
    QPagedPaintDevice& _printer;
    QPainter _painter;
    bool _isFirst = true;
};

namespace printing {

/// What puts the pages into the job; it is sent afterwards. Never called when the user thinks better of it.
using Fill = Callback<void(PrintJob& job)>;

void askForPrinter(const Fill& fill);  ///< returns at once

/// Tests stand in for the user and the printer; none: the real thing again.
void setAsker(std::function<void(const Fill& fill)> asker);

}  // namespace printing
}  // namespace aulivo
