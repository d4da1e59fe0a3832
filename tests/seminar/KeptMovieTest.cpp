/*
 * Checks that a movie made once is found again by a second KeptMovie of the same description, both
 * with a usable cache folder and with one where nothing can be stored.
 */
#include "service/media/KeptMovie.h"

#include <gtest/gtest.h>

#include <QScopeGuard>
#include <QTemporaryDir>

#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::KeptMovie;

TEST(KeptMovieTest, isFoundAgainByItsUserAndThereForWhoCannotKeepIt)
{
    const auto restore =
        qScopeGuard([cache = qgetenv("XDG_CACHE_HOME"), had = qEnvironmentVariableIsSet("XDG_CACHE_HOME")] {
            had ? qputenv("XDG_CACHE_HOME", cache) : qunsetenv("XDG_CACHE_HOME");
        });
    const QTemporaryDir home;
    const service::TestMovie movie{.width = 32, .height = 24, .seconds = 0.1, .title = "Only here"};
    // Nothing can be created below /dev/null, as it isn't a directory, so there the file must lie
    // somewhere else.
    for (const QString& cache : {home.filePath("cache"), u"/dev/null"_s}) {
        SCOPED_TRACE(cache.toStdString());
        qputenv("XDG_CACHE_HOME", cache.toUtf8());
        KeptMovie first(movie);
        bool isMade = false;
        first.make([&] { isMade = true; });
        EXPECT_FALSE(isMade);
        EXPECT_TRUE(testing::waitFor([&] { return isMade; }));
        EXPECT_EQ(first.file().startsWith(cache), cache != u"/dev/null"_s);

        KeptMovie next(movie);
        bool isThere = false;
        next.make([&] { isThere = true; });
        // There is no waiting here: a file that exists already must be reported within make()
        // itself.
        EXPECT_TRUE(isThere && QFile::exists(next.file()));
    }
}

}  // namespace
}  // namespace aulivo
