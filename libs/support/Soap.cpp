/*
 * Writes JSON as a SOAP request and reads a reply back into JSON. On the way out elementsOf and
 * contentOf call each other for each level of the parameters, and json2soap puts the envelope
 * around the result. On the way in soap2json has rapidxml parse the reply, and jsonOf goes down
 * through the elements and makes members of them.
 */
#include "libs/support/Soap.h"

#include <algorithm>
#include <rapidxml/rapidxml.hpp>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

// Quotes too, as the result also stands inside attribute values. One pass, so the ampersands it
// writes aren't escaped again.
std::string escaped(std::string_view text) {
    std::string xml;
    for (const char c : text) {
        switch (c) {
            case '&':
                xml += "&amp;";
                break;
            case '<':
                xml += "&lt;";
                break;
            case '>':
                xml += "&gt;";
                break;
            case '"':
                xml += "&quot;";
                break;
            case '\'':
                xml += "&apos;";
                break;
            default:
                xml += c;
        }
    }
    return xml;
}

struct Content {
    const char* type;  // Null for what has elements inside.
    std::string xml;
};

std::string elementsOf(const JsonValue& object);

Content contentOf(const JsonValue& value) {
    if (value.isText()) return {"string", escaped(value.textView())};
    if (value.isInt()) return {"int", value.toText()};
    if (value.isDouble()) return {"decimal", formatPrintf("%g", {value.asDouble()})};
    if (value.isBool()) return {"boolean", value.asBool() ? "1" : "0"};
    return {nullptr, elementsOf(value)};
}

// Attributes and content have to be finished XML by now; nothing is escaped here.
void addElement(std::string& xml, std::string_view name, const std::string& attributes,
                const std::string& content) {
    xml.append("<").append(name).append(attributes).append(">").append(content);
    xml.append("</").append(name).append(">");
}

// One element for each item, without a type. Lists inside go on under the same name.
void addItems(std::string& xml, std::string_view name, const JsonValue& list) {
    for (const JsonValue& item : list.items()) {
        if (item.isList())
            addItems(xml, name, item);
        else if (!item.isNull())
            addElement(xml, name, "", contentOf(item).xml);
    }
}

std::string elementsOf(const JsonValue& object) {
    std::string xml;
    for (const auto& [name, value] : object.members()) {
        // An object named attrs is no element: the start tag around it has taken its members as
        // attributes.
        if (value.isNull() || (value.isObject() && name == "attrs")) continue;
        // The member "a" with [1, [2, 3]] becomes three elements a, holding 1, 2 and 3, with none
        // around them.
        if (value.isList()) {
            addItems(xml, name, value);
            continue;
        }
        std::string attributes;
        for (const auto& [key, text] : value["attrs"].members())
            attributes.append(" ").append(key).append("=\"").append(escaped(text.toText())).append("\"");
        const Content content = contentOf(value);
        // The type replaces the other attributes, so those from attrs stay only where there are
        // elements inside.
        if (content.type) attributes = std::string(" xsi:type=\"xsd:") + content.type + "\"";
        addElement(xml, name, attributes, content.xml);
    }
    return xml;
}

// The parser calls itself for every level, so a reply of nothing but opened elements would take the stack.
constexpr int mostTags = 1000;

using Element = rapidxml::xml_node<char>;

std::string_view nameOf(const rapidxml::xml_base<char>& part) { return {part.name(), part.name_size()}; }
std::string_view valueOf(const rapidxml::xml_base<char>& part) { return {part.value(), part.value_size()}; }

bool isText(const Element* node) {
    return node && (node->type() == rapidxml::node_data || node->type() == rapidxml::node_cdata);
}

// An element that begins with text is that text; otherwise its child elements become members,
// converted by their xsi:type. Names are compared as written, prefix included, since rapidxml
// doesn't resolve namespaces.
JsonValue jsonOf(const Element& element) {
    const Element* const first = element.first_node();
    if (isText(first)) return valueOf(*first);
    JsonValue object;
    for (const Element* child = first; child; child = child->next_sibling()) {
        if (child->type() != rapidxml::node_element) continue;
        const auto* const type = child->first_attribute("xsi:type");
        const std::string_view kind = type ? valueOf(*type) : std::string_view();
        const Element* const content = child->first_node();
        const std::string_view text = isText(content) ? valueOf(*content) : std::string_view();
        JsonValue& member = object.edit(nameOf(*child));
        if (kind == "xsd:int")
            member = leadingInt(text);
        else if (kind == "xsd:boolean")
            member = text == "true";
        else if (kind == "xsd:decimal")
            member = TextArgument(text).toDouble();
        else
            member = jsonOf(*child);
    }
    return object;
}

}  // namespace

std::string json2soap(std::string_view method, const JsonValue& parameters) {
    std::string xml =
        "<soapenv:Envelope xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\""
        " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\""
        " xmlns:soapenv=\"http://schemas.xmlsoap.org/soap/envelope/\" xmlns:urn=\"urn:Magento\">"
        "        <soapenv:Header/>        <soapenv:Body><urn:";
    xml.append(method).append(" soapenv:encodingStyle=\"http://schemas.xmlsoap.org/soap/encoding/\">");
    xml.append(elementsOf(parameters));
    xml.append("</urn:").append(method).append("></soapenv:Body>        </soapenv:Envelope>");
    return xml;
}

JsonValue soap2json(std::string reply) {
    // Closing tags count as well, so about 500 elements with both may pass. It has to come before
    // the parser, which the limit is there for.
    if (std::ranges::count(reply, '<') > mostTags) {
        logWarning("SOAP reply with more than %d tags", mostTags);
        return {};
    }
    rapidxml::xml_document<> document;
    try {
        // The parser writes into the reply and its nodes point there, hence the copy by value,
        // which outlives the document. Without the flag a closing tag of another name would pass.
        document.parse<rapidxml::parse_validate_closing_tags>(reply.data());
    } catch (const rapidxml::parse_error& error) {
        logWarning("SOAP reply: %s", error.what());
        return {};
    }
    // rapidxml makes no node of an XML declaration unless told to, so the first node is the root;
    // the result is what its first child holds.
    const Element* const envelope = document.first_node();
    const Element* const body = envelope ? envelope->first_node() : nullptr;
    return body ? jsonOf(*body) : JsonValue();
}
