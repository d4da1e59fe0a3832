/*
 * Prints nodes as pictures, one to a page. `askForPrinter` goes through a replaceable function, by
 * default Qt's dialog; once the user accepts, a job is made, filled and, when its painter ends,
 * sent to the printer.
 */
#include "runtime/platform/Printing.h"

#include <QPrintDialog>
#include <QPrinter>

#include "runtime/display/Stage.h"
#include "runtime/object/Error.h"

namespace aulivo {

PrintJob::PrintJob(QPagedPaintDevice& printer) : _printer(printer)
{
    if (!_painter.begin(&printer))
        throw Error(u"The printer doesn't take the job."_s);
}

QSizeF PrintJob::printableSize() const
{
    return {static_cast<double>(_printer.width()), static_cast<double>(_printer.height())};
}

void PrintJob::addPage(const Node& page)
{
    // The painter starts on a page of its own, so only later pages need a new one.
    if (!std::exchange(_isFirst, false) && !_printer.newPage())
        throw Error(u"The printer takes no further page."_s);
    // Under a transform that doubles it, a page of 200 by 100 becomes a picture of 400 by 200.
    const QSize size = page.transform().mapRect(page.bounds()).size().toSize();
    _painter.drawImage(0, 0, drawToPicture(page, size, {.scaleX = page.scaleX(), .scaleY = page.scaleY()}));
}

namespace printing {
namespace {

void askUser(const Fill& fill)
{
    const auto printer = std::make_shared<QPrinter>();
    printer->setResolution(300);  // pages are pictures: more only takes memory
    auto dialog = std::make_unique<QPrintDialog>(printer.get());
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    // The lambda's share keeps the printer alive as long as the dialog.
    QObject::connect(dialog.get(), qOverload<QPrinter*>(&QPrintDialog::accepted), [printer, fill] {
        PrintJob job(*printer);
        fill(job);
    });
    dialog.release()->QDialog::open();  // it ends itself
}

std::function<void(const Fill&)>& asker()
{
    static std::function<void(const Fill&)> current = askUser;
    return current;
}

}  // namespace

void askForPrinter(const Fill& fill)
{
    asker()(fill);
}

void setAsker(std::function<void(const Fill&)> newAsker)
{
    asker() = newAsker ? std::move(newAsker) : askUser;
}

}  // namespace printing
}  // namespace aulivo
