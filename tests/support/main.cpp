#include <gtest/gtest.h>

#include <QApplication>
#include <QTemporaryDir>

#include "runtime/object/Singletons.h"
#include "support/PlayedTime.h"

namespace {

/// Each test has a time of its own, and finds nothing that another one left in a process-wide object.
class FreshStart final : public ::testing::EmptyTestEventListener {
    void OnTestStart(const ::testing::TestInfo&) override { _time.emplace(); }

    void OnTestEnd(const ::testing::TestInfo&) override
    {
        aulivo::Singletons::clear();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        _time.reset();
    }

    std::optional<aulivo::testing::PlayedTime> _time;
};

}  // namespace

int main(int argc, char** argv)
{
    ::testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir runtimeFolder;  // nobody meets the programs that their user runs
    qputenv("XDG_RUNTIME_DIR", runtimeFolder.path().toUtf8());
    const QApplication application(argc, argv);
    ::testing::UnitTest::GetInstance()->listeners().Append(std::make_unique<FreshStart>().release());
    return RUN_ALL_TESTS();
}
