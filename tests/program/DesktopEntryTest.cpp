/*
 * Reads the desktop entry as one text and looks for a translated Comment key for each supported
 * locale.
 */
#include <gtest/gtest.h>

#include <QFile>

#include "core/LanguageType.h"

namespace aulivo {
namespace {

TEST(DesktopEntryTest, saysInEachLanguageWhatTheClientDoes)
{
    QFile file(AULIVO_DESKTOP_ENTRY);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QString entry = QString::fromUtf8(file.readAll());
    for (const QString& locale : LanguageType::ALL) {
        const QString line = u"\nComment[%1]="_s;
        // The default locale is exempt, and pt_BR, say, is also covered by Comment[pt].
        EXPECT_TRUE(locale == LanguageType::DEFAULT || entry.contains(line.arg(locale)) ||
                    entry.contains(line.arg(locale.section(u'_', 0, 0))))
            << AULIVO_DESKTOP_ENTRY << " lacks a comment for " << qUtf8Printable(locale);
    }
}

}  // namespace
}  // namespace aulivo
