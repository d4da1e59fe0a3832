#include <gtest/gtest.h>

#include <QApplication>
#include <QTemporaryDir>

#include "runtime/object/Singletons.h"

namespace {

/// No test finds what another one left in a process-wide object.
class FreshSingletons final : public ::testing::EmptyTestEventListener {
    void OnTestEnd(const ::testing::TestInfo&) override
    {
        aulivo::Singletons::clear();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
};

}  // namespace

int main(int argc, char** argv)
{
    ::testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir runtimeFolder;  // nobody meets the programs that their user runs
    qputenv("XDG_RUNTIME_DIR", runtimeFolder.path().toUtf8());
    const QApplication application(argc, argv);
    ::testing::UnitTest::GetInstance()->listeners().Append(std::make_unique<FreshSingletons>().release());
    return RUN_ALL_TESTS();
}
