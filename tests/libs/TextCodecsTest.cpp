/*
 * Checks the conversions between data and text: two Base64 alphabets, SOAP envelopes written from
 * JSON and read back into it, and MD5 sums. Most tests run a table of inputs beside their exact
 * results, followed by the broken or extreme input that has to give an empty result.
 */
#include <gtest/gtest.h>

#include "libs/mymd5/CMD5Checksum.h"
#include "libs/support/Base64.h"
#include "libs/support/Soap.h"
#include "tests/support/TempDir.h"

namespace {

TEST(Base64, writesAndReadsBothAlphabets) {
    using namespace std::string_literals;
    struct Case {
        std::string bytes;
        const char* base64;
        const char* base65;
    };
    // The byte FB starts with the bits 111110, which is 62, the one digit the alphabets write
    // differently: + or -. The s suffix keeps zero bytes that would otherwise end the literal.
    for (const auto& [bytes, base64, base65] : {Case{"abc", "YWJj", "YWJj"},
                                                {"\xFB", "+w==", "-w=="},
                                                {"", "", ""},
                                                {"\xFF\0"s, "/wA=", "/wA="},
                                                {"\0\0\0\xFF\xFE"s, "AAAA//4=", "AAAA//4="},
                                                {"十 ", "5Y2BIA==", "5Y2BIA=="}}) {
        EXPECT_EQ(base64_encode(bytes), base64);
        EXPECT_EQ(base65_encode(bytes), base65);
        EXPECT_EQ(base64_decode(base64), bytes) << base64;
        EXPECT_EQ(base65_decode(base65), bytes) << base65;
    }
    EXPECT_EQ(base64_decode("YWJj\nYWJj"), "abc") << "ends with the line";
    // A digit carries six bits, too few for a byte.
    EXPECT_EQ(base64_decode("YWJjY"), "abc") << "one digit alone says nothing";
    // The minus belongs to the other alphabet, so reading stops before the first byte.
    EXPECT_EQ(base64_decode("-w=="), "");
}

TEST(Soap, asksByTheKindsOfTheParameters) {
    struct Case {
        const char* parameters;
        const char* xml;
    };
    // Parameters come out sorted by name, whatever their order in the JSON. Nulls are left out,
    // "attrs" turns into attributes with "value" as the content, and an array repeats its own name
    // for each entry. Its entries carry no type, and a nested array is flattened: [true] gives one
    // more item with 1.
    const Case cases[] = {
        {R"({"b":2,"a":"x"})", R"(<a xsi:type="xsd:string">x</a><b xsi:type="xsd:int">2</b>)"},
        {R"({"a":"<\"&'>"})", R"(<a xsi:type="xsd:string">&lt;&quot;&amp;&apos;&gt;</a>)"},
        {R"({"a":1234567.5,"b":true,"c":null})",
         R"(<a xsi:type="xsd:decimal">1.23457e+06</a><b xsi:type="xsd:boolean">1</b>)"},
        {R"({"filter":{"attrs":{"key":"k"},"value":1}})",
         R"(<filter key="k"><value xsi:type="xsd:int">1</value></filter>)"},
        {R"({"items":[1,"x",null,[true],{"id":2}]})",
         R"(<items>1</items><items>x</items><items>1</items><items><id xsi:type="xsd:int">2</id></items>)"},
    };
    for (const auto& [parameters, xml] : cases) {
        const std::string envelope = json2soap("login", JsonValue::parse(parameters));
        // The searched text is 11 characters long, so adding 11 leads to the first character after
        // the opening login tag.
        const auto start = envelope.find("encoding/\">") + 11;
        EXPECT_EQ(envelope.substr(start, envelope.find("</urn:login>") - start), xml);
    }
    // Compares a whole envelope, blanks included, because the cases above look only between the
    // login tags.
    EXPECT_EQ(json2soap("login", {}),
              "<soapenv:Envelope xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" "
              "xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\" "
              "xmlns:soapenv=\"http://schemas.xmlsoap.org/soap/envelope/\" xmlns:urn=\"urn:Magento\">"
              "        <soapenv:Header/>        <soapenv:Body>"
              "<urn:login soapenv:encodingStyle=\"http://schemas.xmlsoap.org/soap/encoding/\"></urn:login>"
              "</soapenv:Body>        </soapenv:Envelope>");
}

TEST(Soap, readsTheBodyOfAReply) {
    struct Case {
        const char* body;
        const char* json;
    };
    // The type attribute decides the JSON kind, and an int that can't be read becomes 0. Of two
    // elements with one name the later wins, an empty element is null, and tags that don't match
    // make the whole reply null.
    const Case cases[] = {
        {R"(<ns1:loginResponse><loginReturn xsi:type="xsd:int">42</loginReturn></ns1:loginResponse>)",
         R"({"ns1:loginResponse":{"loginReturn":42}})"},
        {R"(<r> <a xsi:type="xsd:boolean">true</a> <b xsi:type="xsd:boolean">1</b> </r>)",
         R"({"r":{"a":true,"b":false}})"},
        {R"(<a xsi:type="xsd:decimal">0.5</a><b xsi:type="xsd:int">no</b><c xsi:type="xsd:string">&lt;7</c>)",
         R"({"a":0.5,"b":0,"c":"<7"})"},
        {"<a>old</a><a>new</a><b/>", R"({"a":"new","b":null})"},
        {"<a><![CDATA[<raw>]]></a>", R"({"a":"<raw>"})"},
        {"plain", R"("plain")"},
        {"", "null"},
        {"<a></b>", "null"},
    };
    // The wrappers are named E and B here, so the reader can't rely on the usual element names to
    // find the body.
    for (const auto& [body, json] : cases)
        EXPECT_EQ(soap2json("<?xml version=\"1.0\"?><env:E><env:B>" + std::string(body) + "</env:B></env:E>")
                      .write(),
                  json);
    for (const char* broken : {"", "no xml", "<a", "<a/>"}) EXPECT_TRUE(soap2json(broken).isNull()) << broken;

    std::string deep;
    for (int i = 0; i < 100'000; ++i) deep += "<a>";
    EXPECT_TRUE(soap2json(deep).isNull());
    // Each opening tag has 3 characters, so this leaves 999 nested elements, none of them closed.
    deep.resize(3 * 999);
    EXPECT_TRUE(soap2json(deep).isNull()) << "the deepest that is still read must not take the stack";
}

TEST(MD5, ofTextsAndFiles) {
    EXPECT_EQ(CMD5Checksum::GetMD5OfString(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(CMD5Checksum::GetMD5OfString("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    TempDir folder;
    // Zero bytes must count like others, and a long file must give the same sum as the same bytes
    // in memory.
    const std::string bytes(200'000, '\0');
    EXPECT_EQ(CMD5Checksum::GetMD5(folder.write("a", bytes)), CMD5Checksum::GetMD5OfString(bytes));
    // An empty file has the sum of an empty text, which tells it apart from a missing file or a
    // folder: those give an empty string.
    EXPECT_EQ(CMD5Checksum::GetMD5(folder.write("b", "")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(CMD5Checksum::GetMD5(folder / "missing"), "");
    EXPECT_EQ(CMD5Checksum::GetMD5(folder.path()), "") << "a folder";
}

}  // namespace
