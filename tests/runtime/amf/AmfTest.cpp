#include <gtest/gtest.h>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

Value read(const char* hex, AmfVersion version = AmfVersion::Amf0)
{
    return AmfReader(QByteArray::fromHex(hex), version).read();
}

class AmfBothFormsTest : public ::testing::TestWithParam<AmfVersion> {};

TEST_P(AmfBothFormsTest, readsWhatItWrites)
{
    const QString longText(70000, u'あ');
    const Value values[] = {
        {},
        nullptr,
        true,
        false,
        0,
        -0.5,
        127,
        128,
        16383,
        16384,
        2097151,
        2097152,
        268435455,
        268435456,
        -1,
        -268435456,
        -268435457,
        1e300,
        "",
        "text",
        "\xF0\x9F\x98\x80",
        longText,
        Date{1.6e12},
        Value::list({1, Value::list({"a", "a", "b"}), nullptr}),
        Value::record({{"b", "a"}, {"a", Value::record({{"b", Value()}})}, {"list", Value::list()}}),
    };
    for (const Value& value : values) {
        AmfWriter writer(GetParam());
        writer.write(value);
        writer.write("behind");
        AmfReader reader(writer.bytes(), GetParam());
        const Value copy = reader.read();
        EXPECT_EQ(copy.kind(), value.kind());
        EXPECT_EQ(json::write(copy), json::write(value)) << value.toText().left(50).toStdString();
        EXPECT_EQ(reader.read().toText(), u"behind"_s);
        EXPECT_TRUE(reader.atEnd());
    }
}

INSTANTIATE_TEST_SUITE_P(Amf, AmfBothFormsTest, ::testing::Values(AmfVersion::Amf0, AmfVersion::Amf3));

TEST(AmfReader, knowsWhatOtherServersSend)
{
    // An associative array with places and a name; one with names alone
    const Value mixed = read("08 00000002 0001 30 02 0001 61  0001 32 02 0001 62  0001 6e 0101  0000 09");
    EXPECT_TRUE(mixed.isList());
    EXPECT_EQ(mixed.toText(), u"a,,b"_s);
    EXPECT_TRUE(mixed["n"].truth());
    EXPECT_TRUE(read("08 00000000 0005 7769647468 00 4084000000000000 0000 09").isRecord());

    // A typed object, a reference to a finished value, and one to the value around it
    const Value list = read("0a 00000003  10 0001 54 0001 61 0101 0000 09  07 0001  07 0000");
    EXPECT_TRUE(list[0] == list[1]);
    EXPECT_EQ(list[2], Value(nullptr));

    EXPECT_EQ(read("11 04 05").toNumber(), 5);  // the newer form within the older
    EXPECT_EQ(read("0d 05 00 0000000a 00000014", AmfVersion::Amf3).toText(), u"10,20"_s);
    EXPECT_EQ(read("0a 07 43 666c65782e6d6573736167696e672e696f2e4172726179436f6c6c656374696f6e 09 03 01 04 07",
                   AmfVersion::Amf3)
                  .toText(),
              u"7"_s);
}

TEST(AmfReader, refusesNonsense)
{
    const std::pair<const char*, AmfVersion> cases[] = {
        {"", AmfVersion::Amf0},
        {"00 40", AmfVersion::Amf0},
        {"02 00ff 61", AmfVersion::Amf0},
        {"0a ffffffff 05", AmfVersion::Amf0},
        {"07 0000", AmfVersion::Amf0},
        {"ff", AmfVersion::Amf0},
        {"06 04", AmfVersion::Amf3},
        {"0c ffffffff", AmfVersion::Amf3},
        {"0a 07 03 61", AmfVersion::Amf3},
    };
    for (const auto& [bytes, version] : cases)
        EXPECT_THROW(static_cast<void>(read(bytes, version)), Error) << bytes;

    // Lists with nothing but a last place, in either form: each takes a hundred thousand values
    for (const char* hex : {"08 00000000 0005 3939393939 05 0000 09", "11 09 01 0b 3939393939 01 01"}) {
        const QByteArray sparse = QByteArray::fromHex("0a 0000ffff") + QByteArray::fromHex(hex).repeated(0xFFFF);
        EXPECT_THROW(static_cast<void>(AmfReader(sparse, AmfVersion::Amf0).read()), Error) << hex;
    }

    const QByteArray deep = QByteArray::fromHex("0a00000001").repeated(100000);
    EXPECT_THROW(static_cast<void>(AmfReader(deep, AmfVersion::Amf0).read()), Error);
}

/// Each list holds the one before it ten times: a few hundred bytes ask for a million values.
TEST(AmfReferencesTest, countWhatTheyBringAlong)
{
    constexpr int levels = 5;
    QByteArray amf0 = QByteArray::fromHex("0A") + QByteArray::fromHex("00000006");
    QByteArray amf3 = QByteArray::fromHex("090D01");
    for (int level = 0; level <= levels; ++level) {
        amf0 += QByteArray::fromHex("0A0000000A");
        amf3 += QByteArray::fromHex("091501");
        for (int i = 0; i < 10; ++i) {
            amf0 += level == 0 ? QByteArray::fromHex("05") : QByteArray::fromHex("0700") + static_cast<char>(level);
            amf3 += level == 0 ? QByteArray::fromHex("01") : QByteArray::fromHex("09") + static_cast<char>(level * 2);
        }
    }
    EXPECT_THROW((void)AmfReader(amf0, AmfVersion::Amf0).read(), Error);
    EXPECT_THROW((void)AmfReader(amf3, AmfVersion::Amf3).read(), Error);
}

/// The same with one text of 1 MB.
TEST(AmfReferencesTest, countLongTexts)
{
    const QString text(1'000'000, u'x');
    AmfWriter writer(AmfVersion::Amf3);
    writer.write(Value::list(std::vector<Value>(10, text)));
    EXPECT_EQ(AmfReader(writer.bytes(), AmfVersion::Amf3).read()[9].toText().size(), text.size());
    AmfWriter hostile(AmfVersion::Amf3);
    hostile.write(Value::list(std::vector<Value>(1000, text)));
    EXPECT_THROW((void)AmfReader(hostile.bytes(), AmfVersion::Amf3).read(), Error);
}

}  // namespace
}  // namespace aulivo
