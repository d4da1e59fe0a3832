/*
 * Parses small documents and checks how nodes are found, which blanks their texts keep and which
 * input is refused. Lookups go from the root by name, with or without a namespace, and a failed
 * parse shows as an Error.
 */
#include "runtime/encoding/XmlNode.h"

#include <gtest/gtest.h>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

TEST(XmlNode, findsChildrenByNameAndNamespace)
{
    // The text is decoded already, so the encoding it declares must not matter, nor the byte order
    // mark ahead of it.
    const XmlNode root = XmlNode::parse(QChar(0xFEFF) +
                                        uR"(<?xml version="1.0" encoding="Shift_JIS"?>
        <feed xmlns="urn:atom" xmlns:x="urn:extra">
            <!-- not this --><?nor this?>
            <entry id="1"/>
            <x:entry id="2" x:id="3">extra</x:entry>
            <entry>last</entry>
        </feed>)"_s);
    EXPECT_EQ(root.name(), u"feed"_s);
    EXPECT_EQ(root.children().size(), 3);
    // A bare name matches in any namespace and finds three; "urn:atom" leaves out x:entry and
    // finds two. An empty namespace means none, which fits no entry here.
    EXPECT_EQ(root.children("entry").size(), 3);
    EXPECT_EQ(root.children("urn:atom", "entry").size(), 2);
    EXPECT_EQ(root.child("urn:extra", "entry").text(), u"extra"_s);
    EXPECT_EQ(root.child("urn:extra", "entry").attribute("id"), u"2"_s);
    EXPECT_FALSE(root.child("", "entry"));
    // A child that isn't there gives an empty node that can be asked further, so chains need no
    // checks between.
    EXPECT_EQ(root.child("none").child("nowhere").text() + root.attribute("none"), QString());
}

TEST(XmlNode, trimsTextsButKeepsAnIdeographicIndent)
{
    // The root's own text comes in pieces around its children. Blanks at the ends of the pieces
    // go, but U+3000 before the 1 stays, and what b and c contain doesn't count.
    const XmlNode root = XmlNode::parse("<a>\n\t <b> </b> 　1 &lt;<![CDATA[<2>]]> \n<c>not this</c><!-- - --> 3 </a>");
    EXPECT_EQ(root.text(), u"　1 <<2>3"_s);
    EXPECT_EQ(root.child("b").text(), QString());
}

TEST(XmlNode, keepsLineBreaksWherePeopleWroteThem)
{
    // Blank lines precede the declaration, and quotes stand in the comment and the CDATA section:
    // neither may confuse the search for attribute values, whose line breaks must survive.
    const XmlNode root = XmlNode::parse(QChar(0xFEFF) +
                                        u"\n \r\n<?xml version=\"1.0\"?><!-- it's \"not\n this\" --><a\n"
                                        "title=\"1 > 0\r\n&lt;2'\n\"\n other='\"\n'>it's<![CDATA[<b c=\"\n]]></a>\n"_s);
    EXPECT_EQ(root.attribute("title"), u"1 > 0\r\n<2'\n"_s);
    EXPECT_EQ(root.attribute("other"), u"\"\n"_s);
    EXPECT_EQ(root.text(), u"it's<b c=\""_s);
}

TEST(XmlNode, refusesMalformedAndHostileTexts)
{
    // Each entity names the one before it twice, so e29 would unfold to 2^29 times "boom", about 2
    // GB from a short text.
    QString bomb = "<!DOCTYPE a [<!ENTITY e0 \"boom\">";
    for (int i = 1; i < 30; ++i)
        bomb += u"<!ENTITY e%1 \"&e%2;&e%2;\">"_s.arg(i).arg(i - 1);
    bomb += "]><a>&e29;</a>";
    const QString texts[] = {"",
                             "text",
                             "<a>",
                             "<a></b>",
                             "<a/><b/>",
                             "<a b=1/>",
                             "<a>&unknown;</a>",
                             "<x:a/>",
                             bomb,
                             QString("<a>").repeated(100'000)};
    for (const QString& text : texts)
        EXPECT_THROW((void)XmlNode::parse(text), Error) << text.left(40).toStdString();
}

TEST(XmlNode, readsNoOtherFile)
{
    // The outside entity adds nothing to the text, and the blank before it is trimmed.
    const QString text = "<!DOCTYPE a [<!ENTITY host SYSTEM \"file:///etc/hostname\">]><a>before &host;</a>";
    EXPECT_EQ(XmlNode::parse(text).text(), u"before"_s);
}

}  // namespace
}  // namespace aulivo
