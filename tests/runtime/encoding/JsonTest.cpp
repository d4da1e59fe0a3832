/*
 * Checks JSON in both directions: compact text survives reading and writing unchanged, malformed
 * text ends in an Error, and values that JSON can't express become null or are left out.
 */
#include "runtime/encoding/Json.h"

#include <gtest/gtest.h>

#include <cmath>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

TEST(Json, readsAndWritesTheSameText)
{
    // "z" stands before "a" in the records, so a writer that sorted its keys would fail.
    const QString texts[] = {
        R"({"z":1,"a":[true,false,null,-1.5e-7,[],{}],"m":{"z":"","a":{}}})",
        R"(["\"\\\u0001\u000a",{"ソース":"😀"}])",
        R"(["\ud83d","\ude00"])",  // halves of a pair survive a file in UTF-8
        "0",
    };
    for (const QString& text : texts)
        EXPECT_EQ(json::write(json::parse(text)), text);
    EXPECT_EQ(json::parse(uR"( [ "\u30bD\/\n" , 1E+2 ] )"_s).toText(), u"ソ/\n,100"_s);
}

TEST(Json, refusesWhatIsNoJson)
{
    // So many open brackets must end in an Error too, not in an exhausted stack.
    const QString nested(100'000, u'[');
    const QString texts[] = {
        "",    " ", "{",  "[1,]", "[1 2]", "{\"a\"}", "{a:1}",   "'a'", "\"a",     "01",          "1.",
        "+1",  "-", ".5", "1e",   "nul",   "true1",   "\"\\x\"", "[]]", "\"\\u12", "\"\\u12G4\"", "\"line\nbreak\"",
        nested};
    for (const QString& text : texts)
        EXPECT_THROW((void)json::parse(text), Error) << text.left(40).toStdString();
}

TEST(Json, writesWhatItCannotHoldAsNull)
{
    // A missing value drops its key from a record, but becomes null in a list, where the places
    // count.
    const Value value =
        Value::record({{"missing", {}}, {"null", nullptr}, {"list", Value::list({{}, std::nan(""), INFINITY})}});
    EXPECT_EQ(json::write(value), u"{\"null\":null,\"list\":[null,null,null]}"_s);

    Value endless = Value::list();
    endless.append(endless);
    EXPECT_THROW((void)json::write(endless), Error);
    // Takes the list out of itself, so that no cycle outlives the test.
    endless.removeAt(0);
}

}  // namespace
}  // namespace aulivo
