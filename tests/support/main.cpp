#include <dlfcn.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <QApplication>
#include <QTemporaryDir>
#include <cstdlib>
#include <filesystem>

#include "runtime/object/Singletons.h"
#include "support/PlayedTime.h"

extern "C" {
void* __libc_malloc(size_t size);
void* __libc_realloc(void* memory, size_t size);
void __libc_free(void* memory);
}

namespace {

/// Each time that a database is opened, OpenSSL allocates memory some hundred thousand times. The sanitizer's look at
/// that would take many times as long as the rest of a test.
void spareOpenSslTheSanitizer()
{
    using Allocate = void* (*)(size_t, const char*, int);
    using Resize = void* (*)(void*, size_t, const char*, int);
    using Free = void (*)(void*, const char*, int);
    const auto setFunctions =
        reinterpret_cast<int (*)(Allocate, Resize, Free)>(::dlsym(RTLD_DEFAULT, "CRYPTO_set_mem_functions"));
    if (setFunctions) {
        setFunctions([](size_t size, auto...) { return __libc_malloc(size); },
                     [](void* memory, size_t size, auto...) { return __libc_realloc(memory, size); },
                     [](void* memory, auto...) { __libc_free(memory); });
    }
}

/// Each thread keeps what it has freed for later, up to 240 KB, which counts as used: a program that holds steady would
/// seem to grow. This can only be turned off before a program starts.
void startWithoutCachesOfThreads(char** argv)
{
    constexpr const char* settings = "GLIBC_TUNABLES";
    if (::getenv(settings))
        return;
    ::setenv(settings, "glibc.malloc.tcache_count=0", 1);
    ::execv(std::filesystem::read_symlink("/proc/self/exe").c_str(), argv);
}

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

/// A failed ASSERT ends its test also when it stands in a helper: what comes after it counts on what it looked for.
class EndOfFailedTests final : public ::testing::EmptyTestEventListener {
    void OnTestPartResult(const ::testing::TestPartResult& result) override
    {
        const bool isCaughtException = !result.file_name();
        if (result.fatally_failed() && !isCaughtException)
            throw ::testing::AssertionException(result);
    }
};

}  // namespace

int main(int argc, char** argv)
{
    startWithoutCachesOfThreads(argv);
    spareOpenSslTheSanitizer();
    ::testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir runtimeFolder;  // nobody meets the programs that their user runs
    qputenv("XDG_RUNTIME_DIR", runtimeFolder.path().toUtf8());
    qputenv("LC_ALL", "C.UTF-8");  // tests read English, whatever their user does
    qunsetenv("LANGUAGE");
    const QApplication application(argc, argv);
    auto& listeners = ::testing::UnitTest::GetInstance()->listeners();
    listeners.Append(std::make_unique<FreshStart>().release());
    listeners.Append(std::make_unique<EndOfFailedTests>().release());  // the last one: it keeps failures from others
    return RUN_ALL_TESTS();
}
