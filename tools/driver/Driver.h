#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Ref.h"
#include "tools/driver/Album.h"
#include "tools/driver/Findings.h"

class Node;

// Plays a script of steps as a finger and a keyboard would; docs/driver.md lists them. A step that can't be
// done ends the run with its line, the reason, what is on the stage, and a picture. Findings that the script
// hasn't announced let it run to its end, and fail there.
class Driver {
public:
    enum class State { Done, Waiting, Failed };
    using Arguments = std::vector<std::string>;  // Quoted texts keep their quotes; see unquote().
    // Called once a frame until it is done, with the seconds since the step began.
    using Run = std::function<State(double seconds)>;
    using Step = std::function<Run(Driver&, const Arguments&)>;

    // How the script reaches the client around it.
    struct Client {
        std::function<void(const std::string& file)> savePicture;
        std::function<void()> toBackground;
        std::function<void()> toForeground;
        std::function<void(double seconds)> pass;  // Lets time go by while the loop rests.
        std::function<void()> waitForWorkers;      // After it, what was asked has reached the server.
    };

    explicit Driver(Client client) : m_client(std::move(client)) {}

    // Rooms add steps of their own: a name and a function.
    static void addStep(std::string name, Step step);

    // From now on a picture of each view goes into this folder.
    void keepAlbum(std::string folder) { m_album.emplace(std::move(folder), m_client.savePicture); }
    // The values stand for $1, $2… there. If the first is a range, as 1..8, it is played for each number.
    bool play(const std::string& file, Arguments values = {});
    // All steps since the last `player`, with this one after it. False when there are none.
    bool playAgain(const std::string& step);
    // Before each frame. False once the script is over.
    bool update(double seconds);
    bool hasFailed() const { return m_failed; }

    // --- For steps
    State fail(std::string reason);
    Run failing(std::string reason);
    // A line of a script, for steps that are made of others. Null when it says nothing.
    Run start(const std::string& line);
    void expect(std::string words) { m_findings.expect(std::move(words)); }
    Client& client() { return m_client; }
    // The path of a file that lies beside the script.
    std::string beside(const std::string& file) const {
        return m_current.file.substr(0, m_current.file.rfind('/') + 1) + file;
    }
    Album* album() { return m_album ? &*m_album : nullptr; }
    void finger(int finger, int kind, Vec2 place);  // Kinds as in FingerEvent.
    // Where a finger would land on a node, text or place; none, with the reason kept, while it can't.
    struct Target {
        Vec2 place;
        Weak<Node> node;
    };
    bool findTarget(const std::string& name, const std::string& by, Target& target);
    // Was the touch that just began taken, and by the node that was meant?
    bool wasTaken(const Target& target);

    static std::string unquote(const std::string& text);
    // What stands behind the first `count` words, as JSON; null when nothing does.
    static JsonValue jsonAfter(const Arguments& words, std::size_t count, std::string& error);

private:
    struct Line {
        std::string file;
        int number;
        std::string text;
        bool isRepeated = false;
    };

    bool load(const std::string& file, std::vector<Line>& lines);
    void begin(const Line& line);
    void remember(const Line& line);
    [[noreturn]] void kill();
    void report();
    void reportFindings();

    Client m_client;
    Findings m_findings;
    std::optional<Album> m_album;
    std::vector<Line> m_lines;  // What is still to come, the next one last.
    std::vector<Line> m_way;    // Since the last `player`, up to the first `again`.
    bool m_isWayOver = true;
    Line m_current;
    Run m_run;
    double m_elapsed = 0;
    std::string m_reason;
    bool m_failed = false;
    bool m_over = false;
};
