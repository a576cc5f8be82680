// The game as the tests' shell loads it: with a workbench inside.
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "app/phone/PhoneGame.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "platform/BodyCipher.h"
#include "platform/java/Java.h"
#include "tools/driver/Driver.h"
#include "tools/driver/PageSteps.h"
#include "tools/workbench/ChannelStep.h"
#include "tools/workbench/ScriptedLoop.h"
#include "tools/workbench/Servers.h"
#include "tools/workbench/WorkbenchOptions.h"

namespace {

constexpr const char* ShellClass = "com/zozereror/game/Shell";
// How long a `java` step goes on asking before the shell's answer counts as a failure.
constexpr double Patience = 5;  // Seconds.

// Filled by play and read by PhoneGame::start, so play has to come first.
WorkbenchOptions options;
// Set when a TestedGame is destroyed. Until then it is false, so a run whose game was never made
// counts as failed.
bool hasPassed = false;

// The answer is empty when the shell has done what the line says, otherwise it is the reason why
// not.
std::string tellShell(const std::string& line) {
    return Java::call(ShellClass, "obey", "(Ljava/lang/String;)Ljava/lang/String;", {line}).asText();
}

// Joins the unquoted words with spaces and sends the line again at every call until the answer is
// empty. A command may therefore reach the shell several times.
Driver::Run javaStep(Driver& driver, const Driver::Arguments& words) {
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : " ") + Driver::unquote(word);
    return [&driver, line](double seconds) {
        const std::string reason = tellShell(line);
        if (reason.empty()) return Driver::State::Done;
        return seconds < Patience ? Driver::State::Waiting : driver.fail(reason);
    };
}

// As `tap`, but the finger is on Java's view.
Driver::Run touchStep(Driver& driver, const Driver::Arguments& words) {
    Driver::Target target;
    if (words.size() != 1 || !driver.findTarget(words[0], "", target))
        return driver.failing("can't be touched");
    // The driver measures y from the bottom and the view from the top, hence the subtraction.
    tellShell(formatText("taps %1%,%2%", {target.place.x, Director::DesignSize.height - target.place.y}));
    return [](double seconds) { return seconds < 0.1 ? Driver::State::Waiting : Driver::State::Done; };
}

// In the background, where the stage rests.
Driver::Run passStep(Driver& driver, const Driver::Arguments& words) {
    driver.client().pass(words.empty() ? 0 : leadingInt(words[0]));
    return [](double) { return Driver::State::Done; };
}

// The shell has stopped drawing before it says that the player leaves.
Driver::Run stallStep(Driver& driver, const Driver::Arguments& words) {
    // Has to come before the pass, which is what tells the client that time goes by in the
    // background.
    tellShell("stalls");
    return passStep(driver, words);
}

// Of two pictures as large as each other. Something always moves; what was lost would leave a black page.
bool areAlike(const Image& one, const Image& other) {
    // More than 95 of 100 pixels must be equal: 100 / 20 * 19 is 95, so 96 are enough and 95 are
    // not.
    std::size_t same = 0;
    for (std::size_t i = 0; i < one.pixels.size(); ++i) same += one.pixels[i] == other.pixels[i];
    return same > one.pixels.size() / 20 * 19;
}

// The picture to compare with is taken while the step is made. The call at zero seconds just
// waits, so the comparison falls to a later one.
Driver::Run loseStep(Driver& driver, AppWindow& window) {
    tellShell("loses");
    return [&, before = window.picture()](double seconds) {
        if (seconds == 0) return Driver::State::Waiting;
        return areAlike(before, window.picture()) ? Driver::State::Done
                                                  : driver.fail("the page looks different");
    };
}

// Both ends of the tests' wire use Java's cipher, so it is compared with what a server makes of the same.
bool isCipherRight() {
    const auto cipher = BodyCipher::encrypt("attack at dawn", "0123456789abcdef", "fedcba9876543210");
    return cipher == "\x49\xa1\x1c\x39\x9d\x93\xac\xee\xbc\xdc\x13\xf6\xeb\x96\x61\x97";
}

class TestedGame : public PhoneGame {
public:
    // The base reads the settings before the servers are moved into the member. In the body the
    // parameter is already empty, so m_servers is used there.
    TestedGame(std::unique_ptr<Servers> servers, Size pixels)
        : PhoneGame(servers->settings(), pixels), m_servers(std::move(servers)) {
        Java::call(ShellClass, "setUserCenter", "(Ljava/lang/String;)V", {m_servers->settings().channelUrl});
        addChannelStep(m_servers->settings().channelUrl);
        Driver::addStep("java", javaStep);
        Driver::addStep("pass", passStep);
        Driver::addStep("stall", stallStep);
        Driver::addStep("touch", touchStep);
        Driver::addStep(
            "lose", [this](Driver& driver, const Driver::Arguments&) { return loseStep(driver, window()); });
        auto loop = std::make_unique<ScriptedLoop>(options, window(), *m_servers);
        // The loop is owned by m_loop; this pointer merely keeps its full type for the destructor.
        m_script = loop.get();
        m_loop = std::move(loop);
    }
    // Runs before members and base are destroyed, while the script can still be asked for its
    // status.
    ~TestedGame() override { hasPassed = m_script->status() == 0; }

private:
    std::unique_ptr<Servers> m_servers;
    ScriptedLoop* m_script;
};

}  // namespace

// Gives null when the servers don't open; then no TestedGame is made and hasPassed keeps its
// value.
std::unique_ptr<PhoneGame> PhoneGame::start(const Folders& folders, Size pixels) {
    ScriptedLoop::makeUpTime();
    Game::setFolders(folders.resources, folders.data);
    MUpdate::finishInterrupted();
    addPageSteps(folders.resources + "general/ccb/");
    CHECK(isCipherRight());
    auto servers = std::make_unique<Servers>();
    ClientSettings settings;
    if (!servers->open(settings, options)) return nullptr;
    return std::make_unique<TestedGame>(std::move(servers), pixels);
}

// The class name in here has to agree with ShellClass, as Java finds the functions by their
// exported names.
#define SHELL(type, method) extern "C" JNIEXPORT type JNICALL Java_com_zozereror_game_Shell_##method

SHELL(void, play)(JNIEnv* java, jclass, jstring script) {
    options.script = Java::textOf(java, script);
    options.paint = 10;
}

// Tells the outcome once the game has been destroyed, not while it runs.
SHELL(jboolean, hasFailed)(JNIEnv*, jclass) { return !hasPassed; }
