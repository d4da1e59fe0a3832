/*
 * Opens the print dialog twice and answers it as a user would, first with a refusal, then with
 * consent. The pages may be asked for only after consent, and they end up in a PDF file.
 */
#include "runtime/platform/Printing.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QFileInfo>
#include <QPrintDialog>
#include <QPrinter>
#include <QTemporaryDir>

#include "runtime/display/Node.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

// askForPrinter() doesn't return its dialog, so it is looked up among the windows of the program.
// Null means that none is open.
QPrintDialog* openDialog()
{
    for (QWidget* window : QApplication::topLevelWidgets()) {
        if (auto* dialog = qobject_cast<QPrintDialog*>(window))
            return dialog;
    }
    return nullptr;
}

TEST(PrintingTest, printsWhenTheUserHasChosenAPrinter)
{
    const QTemporaryDir folder;
    const auto page = make<Node>();
    page->graphics().beginFill(0xFF0000);
    page->graphics().drawRect(0, 0, 100, 100);
    int jobs = 0;
    for (const bool agrees : {false, true}) {
        printing::askForPrinter([&](PrintJob& job) {
            ++jobs;
            EXPECT_GT(job.printableSize().width(), 1000);
            job.addPage(*page);
            job.addPage(*page);
        });
        auto* dialog = openDialog();
        ASSERT_TRUE(dialog);
        // With a file name set, the printer writes into that file and no real one is needed.
        dialog->printer()->setOutputFileName(folder.filePath("paper.pdf"));
        dialog->done(agrees ? QDialog::Accepted : QDialog::Rejected);
        EXPECT_EQ(jobs, agrees ? 1 : 0);
        testing::letPass(0);
    }
    EXPECT_GT(QFileInfo(folder.filePath("paper.pdf")).size(), 500);
    // The dialog has to be gone after its answer and not just hidden, since hidden windows are
    // found as well.
    EXPECT_FALSE(openDialog());
}

}  // namespace
}  // namespace aulivo
