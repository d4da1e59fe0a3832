/*
 * Checks how the text that starts the client is parsed into a type, a server address, a session
 * key and a flag, and that unsuitable text yields an empty type.
 */
#include <gtest/gtest.h>

#include "app/Invocation.h"
#include "app/InvokeType.h"

namespace aulivo {
namespace {

TEST(InvocationTest, takesAnInvocationApart)
{
    // The whole link arrives percent-encoded. Decoded once, its query reads amfUrl=...,
    // session_key=abc and autorun=1.
    const auto invocation = Invocation::parse(
        "quazel-seminar2%3A%2F%2Fliveinfo%3FamfUrl%3Dhttps%3A%2F%2Fgate.example%2Famf%26session_key%3Dabc%26autorun%"
        "3D1");
    EXPECT_EQ(invocation.type, InvokeType::LIVE);
    EXPECT_EQ(invocation.amfUrl, "https://gate.example/amf");
    EXPECT_EQ(invocation.sessionKey, "abc");
    EXPECT_TRUE(invocation.autorun);
}

TEST(InvocationTest, followsNoneThatItDoesNotKnow)
{
    // In turn: no text, no target, an unknown target, two schemes that aren't for the web, and an
    // https address without a host.
    for (const char* text :
         {"", "quazel-seminar2://", "quazel-seminar2://elsewhere?session_key=1",
          "quazel-seminar2://liveinfo?amfUrl=file:///etc/passwd", "quazel-seminar2://liveinfo?amfUrl=javascript:1",
          "quazel-seminar2://liveinfo?amfUrl=https://"})
        EXPECT_TRUE(Invocation::parse(text).type.isEmpty()) << text;
    EXPECT_EQ(Invocation::parse("quazel-seminar2://checkerinfo").type, InvokeType::CHECKER);
}

}  // namespace
}  // namespace aulivo
