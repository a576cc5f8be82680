/*
 * Connects service pages, script words and client addresses with the code that answers for them.
 * Constructing a WebPages, ScriptWords or WebAddress object enters its content for the whole
 * process, and find and writeAll read it later, so those objects must be made before the first
 * lookup. A Visit passes its calls on to the World it was made with, which has to outlive it.
 */
#include "tools/server/WebPages.h"

#include "tools/server/Register.h"
#include "tools/server/World.h"

namespace standin {

namespace {

// Made at first use, so a WebAddress constructed during static initialisation finds it ready,
// whatever the order.
std::vector<WebAddress::Writing>& addresses() {
    static std::vector<WebAddress::Writing> all;
    return all;
}

}  // namespace

std::string Visit::uidOfSession(const std::string& sessionId) const {
    return m_world.uidOfSession(sessionId);
}

const std::string& Visit::lastPlayer() const { return m_world.lastPlayer(); }

JsonValue Visit::logIn(const std::string& service, const std::string& user) {
    // The prefix keeps equal names from two services apart: "a:7" and "b:7" are two accounts.
    return m_world.logInVouched(service + ':' + user);
}

void Visit::play(const std::string& uid, const std::function<void(Turn&)>& work) {
    m_world.playInVisit(uid, work);
}

void Visit::look(const std::string& uid, const std::function<void(const Turn&)>& work) {
    m_world.look(uid, work);
}

WebPages::WebPages(std::initializer_list<std::pair<const char*, Answer>> pages) {
    for (const auto& [path, answer] : pages) Register<WebPages, Answer>::add(path, answer);
}

const WebPages::Answer* WebPages::find(std::string_view path) {
    return Register<WebPages, Answer>::find(path);
}

ScriptWords::ScriptWords(std::initializer_list<std::pair<const char*, WebPages::Answer>> words) {
    for (const auto& [word, answer] : words) Register<ScriptWords, WebPages::Answer>::add(word, answer);
}

const WebPages::Answer* ScriptWords::find(std::string_view word) {
    return Register<ScriptWords, WebPages::Answer>::find(word);
}

WebAddress::WebAddress(Writing writing) { addresses().push_back(writing); }

void WebAddress::writeAll(ClientSettings& settings, const std::string& url) {
    for (const Writing write : addresses()) write(settings, url);
}

}  // namespace standin
