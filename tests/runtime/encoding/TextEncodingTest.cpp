/*
 * Compares percent encoding and digests with fixed results.
 */
#include <gtest/gtest.h>

#include "runtime/encoding/Digest.h"
#include "runtime/encoding/PercentEncoding.h"

namespace aulivo {
namespace {

TEST(PercentEncoding, keepsWhatEachUseAllows)
{
    const QString text = u"aZ09 @*_+-./~&='é😀"_s;
    // The two uses differ in five characters: a stream name keeps @ * + / and escapes ~, a query
    // does the reverse.
    EXPECT_EQ(percent::encodeStreamName(text), u"aZ09%20@*_+-./%7E%26%3D%27%C3%A9%F0%9F%98%80"_s);
    EXPECT_EQ(percent::encodeQuery(text), u"aZ09%20%40%2A_%2B-.%2F~%26%3D%27%C3%A9%F0%9F%98%80"_s);
}

TEST(Digest, agreesWithPublishedValues)
{
    EXPECT_EQ(digest::sha1("abc"), u"a9993e364706816aba3e25717850c26c9cd0d89d"_s);
    EXPECT_EQ(digest::hmacSha256("what do ya want for nothing?", "Jefe").toHex(),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    // In UTF-8 these are the bytes C3 A9 3F, one full group without padding.
    EXPECT_EQ(digest::base64(u"é?"_s), u"w6k/"_s);
}

}  // namespace
}  // namespace aulivo
