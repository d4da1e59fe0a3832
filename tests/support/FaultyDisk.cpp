/*
 * Puts functions between SQLite and the system's file calls, using the table of system calls that
 * its default VFS offers. Each asks the test's questions first and, on a no, fails as the system
 * would, with -1 and errno. SQLite takes plain function pointers, so the questions live in
 * variables of the whole process: one FaultyDisk at a time, for all databases on that VFS.
 */
#include "support/FaultyDisk.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

namespace aulivo::testing {
namespace {

FaultyDisk::Question mayChangeFiles;
FaultyDisk::Question mayReadFiles;
FaultyDisk::Question mayOpenFilesToWrite;
FaultyDisk::Question mayGrowFiles;

int refuse(int reason)
{
    errno = reason;
    return -1;
}

int open(const char* path, int flags, int mode)
{
    // Opening just to read is let through without a question.
    const bool mayOpen = (flags & O_ACCMODE) == O_RDONLY || mayOpenFilesToWrite();
    return mayOpen ? ::open(path, flags, mode) : refuse(EACCES);
}

ssize_t readAt(int file, void* bytes, size_t count, off_t offset)
{
    return mayReadFiles() ? ::pread(file, bytes, count, offset) : refuse(EIO);
}

// If the size cannot be found out, the write counts as one that does not grow the file.
bool reachesBeyond(int file, off_t end)
{
    struct stat now = {};
    return ::fstat(file, &now) == 0 && end > now.st_size;
}

ssize_t writeAt(int file, const void* bytes, size_t count, off_t offset)
{
    // In a file of 4096 bytes, writing 4096 at offset 0 asks nothing about growth, but at offset
    // 4096 it ends at 8192 and does. After a no to growth, mayChangeFiles is not asked, which
    // matters to tests that count questions.
    const bool isTaken = !reachesBeyond(file, offset + static_cast<off_t>(count)) || mayGrowFiles();
    return isTaken && mayChangeFiles() ? ::pwrite(file, bytes, count, offset) : refuse(ENOSPC);
}

int resize(int file, off_t size)
{
    return mayChangeFiles() ? ::ftruncate(file, size) : refuse(ENOSPC);
}

int remove(const char* path)
{
    return mayChangeFiles() ? ::unlink(path) : refuse(ENOSPC);
}

template <class Call>
void replace(const char* name, Call* call)
{
    sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
    files->xSetSystemCall(files, name, reinterpret_cast<sqlite3_syscall_ptr>(call));
}

}  // namespace

FaultyDisk::FaultyDisk(Question mayChange, Question mayRead, Question mayOpenToWrite, Question mayGrow)
{
    static_assert(sizeof(off_t) == 8, "one function serves both forms of a call");
    // The questions must be in place before the calls are replaced, since calling an empty
    // std::function throws.
    mayChangeFiles = std::move(mayChange);
    mayReadFiles = std::move(mayRead);
    mayOpenFilesToWrite = std::move(mayOpenToWrite);
    mayGrowFiles = std::move(mayGrow);
    replace("open", open);
    for (const char* name : {"pread", "pread64"})
        replace(name, readAt);
    for (const char* name : {"pwrite", "pwrite64"})
        replace(name, writeAt);
    replace("ftruncate", resize);
    replace("unlink", remove);
}

FaultyDisk::~FaultyDisk()
{
    sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
    // Without a name, SQLite restores all system calls of this VFS, not just those replaced here.
    files->xSetSystemCall(files, nullptr, nullptr);
}

}  // namespace aulivo::testing
