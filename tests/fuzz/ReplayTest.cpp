#include <gtest/gtest.h>

#include <QDirIterator>
#include <QFile>

#include "fuzz/Readers.h"

namespace aulivo::testing {
namespace {

/// Every input that once found a fault, and one sound one for each reader.
TEST(Readers, surviveWhatOnceBrokeThem)
{
    for (const Reader& reader : readers()) {
        QDirIterator files(u"inputs/%1"_s.arg(reader.name), QDir::Files);
        EXPECT_TRUE(files.hasNext()) << reader.name;
        while (files.hasNext()) {
            QFile file(files.next());
            ASSERT_TRUE(file.open(QIODevice::ReadOnly));
            EXPECT_NO_THROW(reader.read(file.readAll())) << file.fileName().toStdString();
        }
    }
}

}  // namespace
}  // namespace aulivo::testing
