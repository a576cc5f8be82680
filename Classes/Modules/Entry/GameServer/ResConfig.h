#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"

class SafeFolder;
struct ResItem;

// Much of the art is fetched from the resource server, in the packages of ResKind, when it is first needed.
// This class knows where the server is, what is shown until a package has come, and which of those here are
// out of date.
class ResConfig : public Module {
public:
    // The versions of the packages that lie here, below the writable folder.
    static constexpr const char* Record = "resource_version.json";

    static ResConfig* sharedResConfig();
    ResConfig() = default;
    ~ResConfig() override;

    // From now on pictures and animations that are missing are fetched, and shown once they have come.
    void fetchWhatIsMissing();

    // The address below which all packages lie. Without one nothing is fetched.
    void setDownloadUrl(std::string url) { m_downloadUrl = std::move(url); }
    const std::string& getDownloadUrl() const { return m_downloadUrl; }

    // Fetches the package of a file; nothing happens for a file that belongs to none.
    void addResDownload(const std::string& file);
    // The same package for a list of ResUpdater; none for a file that belongs to none.
    std::optional<ResItem> itemOf(const std::string& file) const;
    // The package of a skill's effect, whatever that is called.
    std::optional<ResItem> itemOfEffect(const std::string& file) const;
    static bool isBackgroundExist(const std::string& name);
    // The picture to show in place of a missing one.
    static std::string loadDefaultTexture(const std::string& file);

    // Deletes what was fetched and has a newer version, or lost a file to the disk. It is fetched again: when
    // needed, and now where older art of the client's own would be shown in its place. What an update has
    // lost stays noted while that is still to come again.
    void detectResource(bool awaitsUpdate = false);
    // Hears of each lost file once.
    static inline std::function<void(const std::vector<std::string>&)> tellLostFiles;
    // What of that art hasn't come: at a later login, which detects nothing again. For the player the
    // client's own will do, so this isn't worth the phone's network.
    void fetchNewerThanOwn();
    // Of the package on the server; 0 when it isn't known.
    int readNewResVer(const std::string& tag);
    // Brings an update's files into place, and with them, or not at all, the note that the packages of newer
    // art among them needn't be fetched. Any thread.
    [[nodiscard]] static bool installUpdate(SafeFolder& update, const std::vector<std::string>& files);
    // Back to the client's own files. False when the disk refuses: the next update begins with it once more.
    // Any thread.
    [[nodiscard]] static bool removeUpdates();
    // Brings the files of a package into place and notes its version, both or neither. Any thread.
    static bool install(SafeFolder& files, const std::string& tag, int version);

private:
    void readVerJson();
    void listNewerThanOwn(const std::vector<std::string>& outdated);

    std::string m_downloadUrl;
    std::vector<std::string> m_newerThanOwn;  // A file of each package.
    JsonValue m_versions;                     // What the server has: {"card_1012": {"ver": 3}}
};
