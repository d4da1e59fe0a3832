/*
 * Checks the AMF reader on three kinds of input: what the writer has made, bytes spelled out by
 * hand as other programs send them, and broken or greedy messages that must end in an Error. The
 * last matter most to whoever changes the reader, for a few bytes can ask for huge lists, deep
 * nesting or endless copies by way of references. Several of these tests therefore sit right at a
 * limit or far beyond it.
 */
#include <gtest/gtest.h>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// Blanks in the hex text only group the bytes for the eye, as fromHex skips them. Just the first
// value is read; whatever follows it goes unnoticed here.
Value read(const char* hex, AmfVersion version = AmfVersion::Amf0)
{
    return AmfReader(QByteArray::fromHex(hex), version).read();
}

class AmfBothFormsTest : public ::testing::TestWithParam<AmfVersion> {};

TEST_P(AmfBothFormsTest, readsWhatItWrites)
{
    // In UTF-8 this takes 210000 bytes, more than the 65535 that a 16-bit length can tell, so the
    // older form needs its long text.
    const QString longText(70000, u'あ');
    // The whole numbers lie on both sides of each step in the newer form: one byte ends at 127,
    // two at 16383, three at 2097151. Its integers have 29 bits and run from -268435456 to
    // 268435455; what lies beyond has to travel as a double.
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
        // A second value shows that the first was read to its exact end: one byte too many or too
        // few would spoil this text.
        writer.write("behind");
        AmfReader reader(writer.bytes(), GetParam());
        const Value copy = reader.read();
        // The kind is compared apart from the JSON, which has no notation of its own for undefined
        // or for dates.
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
    // The keys "0" and "2" make it a list with a gap at 1, hence the two commas; "n" stays
    // reachable by its name.
    EXPECT_TRUE(mixed.isList());
    EXPECT_EQ(mixed.toText(), u"a,,b"_s);
    EXPECT_TRUE(mixed["n"].truth());
    EXPECT_TRUE(read("08 00000000 0005 7769647468 00 4084000000000000 0000 09").isRecord());

    // A typed object, a reference to a finished value, and one to the value around it
    const Value list = read("0a 00000003  10 0001 54 0001 61 0101 0000 09  07 0001  07 0000");
    // References count from 0 in the order in which the values begin: the outer list is 0, the
    // typed object 1. The outer list isn't finished when it is asked for, so null takes its place
    // and no value ever contains itself.
    EXPECT_TRUE(list[0] == list[1]);
    EXPECT_EQ(list[2], Value(nullptr));

    EXPECT_EQ(read("11 04 05").toNumber(), 5);  // the newer form within the older
    // Lengths in the newer form are shifted left by one, with the lowest bit set: 05 means two
    // items.
    EXPECT_EQ(read("0d 05 00 0000000a 00000014", AmfVersion::Amf3).toText(), u"10,20"_s);
    // The 07 announces a class that writes its body in its own way. Here the body is one plain
    // value, a list with the number 7, and the reader hands out that list in place of the object.
    EXPECT_EQ(read("0a 07 43 666c65782e6d6573736167696e672e696f2e4172726179436f6c6c656374696f6e 09 03 01 04 07",
                   AmfVersion::Amf3)
                  .toText(),
              u"7"_s);
}

TEST(AmfReader, refusesNonsense)
{
    // Most of these promise more than they hold: a text of 255 bytes has one, a list of over four
    // billion items has a single one. The others point to values that were never sent or use a
    // marker or class that the reader doesn't know.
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
        // The key 99999 makes a list 100000 long out of a few bytes. With 65535 of them the
        // message would ask for more than six billion values, although each list alone might pass.
        const QByteArray sparse = QByteArray::fromHex("0a 0000ffff") + QByteArray::fromHex(hex).repeated(0xFFFF);
        EXPECT_THROW(static_cast<void>(AmfReader(sparse, AmfVersion::Amf0).read()), Error) << hex;
    }

    // The nesting must be refused early: a reader that calls itself for each level could run out
    // of stack before it noticed that the bytes end.
    const QByteArray deep = QByteArray::fromHex("0a00000001").repeated(100000);
    EXPECT_THROW(static_cast<void>(AmfReader(deep, AmfVersion::Amf0).read()), Error);
}

TEST(AmfReferencesTest, holdForTheWholeMessage)
{
    // The tables of references last from one value of a message to the next. Each form counts on
    // its own: in the second message the last reference of the older form is 0 again and means the
    // empty list, not the first record.
    const std::pair<const char*, const char*> messages[] = {
        {"03 0001 61 0101 0000 09  02 0001 62  07 0000", R"([{"a":true},"b",{"a":true}])"},
        // In the newer form a record, another of its class and texts, the first again; then the older form's first list
        {"11 0a 0b 01 03 61 06 03 62 01  11 0a 01 00 06 02 01  11 0a 00  0a 00000000  07 0000",
         R"([{"a":"b"},{"a":"b"},{"a":"b"},[],[]])"},
    };
    for (const auto& [hex, values] : messages) {
        AmfReader message(QByteArray::fromHex(hex), AmfVersion::Amf0);
        EXPECT_EQ(json::write(Value::list(message.readAll())).toStdString(), values);
    }
}

/// Each list holds the one before it ten times: a few hundred bytes ask for a million values.
TEST(AmfReferencesTest, countWhatTheyBringAlong)
{
    // Level 0 holds ten nulls and each further level ten references to the one before, so level 5
    // stands for 10^6 values.
    constexpr int levels = 5;
    for (const bool isOneValue : {true, false}) {
        QByteArray amf0 = QByteArray::fromHex(isOneValue ? "0A00000006" : "");
        QByteArray amf3 = QByteArray::fromHex(isOneValue ? "090D01" : "");
        for (int level = 0; level <= levels; ++level) {
            // With one list around all levels, that list takes number 0 and everything moves up by
            // one: level 3 then refers to number 3, otherwise to number 2.
            const auto before = static_cast<char>(isOneValue ? level : level - 1);
            const auto item0 = QByteArray::fromHex(level == 0 ? "05" : "0700") + QByteArray(level > 0, before);
            // The newer form shifts the number left by one and leaves the lowest bit clear to mark
            // a reference, hence the doubling.
            const auto item3 = QByteArray::fromHex(level == 0 ? "01" : "09") + QByteArray(level > 0, before * 2);
            amf0 += QByteArray::fromHex("0A0000000A") + item0.repeated(10);
            amf3 += QByteArray::fromHex("091501") + item3.repeated(10);
        }
        EXPECT_THROW((void)AmfReader(amf0, AmfVersion::Amf0).readAll(), Error);
        EXPECT_THROW((void)AmfReader(amf3, AmfVersion::Amf3).readAll(), Error);
    }
}

/// What is made of two halves is as deep as both.
TEST(AmfReferencesTest, countHowDeepTheyNest)
{
    const auto nested = [](const char* list, const char* innermost, int levels) {
        return QByteArray::fromHex(list).repeated(levels) + QByteArray::fromHex(innermost);
    };
    // The second value ends in a reference to the first, so the depths add up: 50 and 50 make 100,
    // which is still fine, 51 and 51 make 102. Counting only the levels written out would let both
    // through.
    for (const auto& [levels, isFine] : {std::pair(50, true), std::pair(51, false)}) {
        const std::pair<QByteArray, AmfVersion> messages[] = {
            {nested("0A00000001", "05", levels) + nested("0A00000001", "070000", levels), AmfVersion::Amf0},
            {nested("090301", "01", levels) + nested("090301", "0900", levels), AmfVersion::Amf3},
        };
        for (const auto& [bytes, version] : messages) {
            AmfReader message(bytes, version);
            if (isFine)
                EXPECT_EQ(message.readAll().size(), 2U);
            else
                EXPECT_THROW((void)message.readAll(), Error);
        }
    }
}

/// A text of 1 MB, again and again.
TEST(AmfReferencesTest, countLongTexts)
{
    AmfWriter writer(AmfVersion::Amf3);
    writer.write(QString(1'000'000, u'x'));
    const QByteArray again = QByteArray::fromHex("0600");
    // Ten copies make 10 MB and pass. A thousand make 1 GB, though the message grows by only two
    // bytes for each.
    EXPECT_EQ(AmfReader(writer.bytes() + again.repeated(9), AmfVersion::Amf3).readAll().back().toText().size(),
              1'000'000);
    EXPECT_THROW((void)AmfReader(writer.bytes() + again.repeated(999), AmfVersion::Amf3).readAll(), Error);
}

}  // namespace
}  // namespace aulivo
