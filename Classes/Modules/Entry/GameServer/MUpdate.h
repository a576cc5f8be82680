#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

class Node;

// Knows whether the resources here are those that the server wants. Has the managers read their tables, one
// a frame, and reads the files for them.
class MUpdate : public Module {
public:
    // Null: the place of a manager without tables.
    using Dependency = MUpdateDependency* (*)();

    static MUpdate* instance();

    // --- Are the resources up to date?
    // At the start, before any of them is read: an update that the end of the process interrupted is
    // completed or forgotten.
    static void finishInterrupted();
    // What the reply to "game.load" says of them, where packages and sounds are fetched too.
    void setResources(const JsonValue& resources);
    const std::string& serverHotVersion() const { return m_serverHotVersion; }
    const std::string& checkFileUrl() const { return m_checkFileUrl; }
    // The version of the resources here; sent with every request.
    const std::string& getHotversion();
    // For the player: that of the app, then that of its resources with the ending, if they have one.
    std::string versionText(const std::string& ending = {});
    // Do the versions differ? Being ahead of the server counts too.
    bool checkUpdate();
    // Does an update that is due only bring back what the disk has spoilt? The client's own files serve in
    // the place of those, so whoever can't or won't wait for it goes on until the next login.
    bool isRepair() const;
    void putOffRepair();
    bool isRepairPutOff() const { return m_isRepairPutOff; }
    // Of what came with the app, and of what updates have brought, whole or not; empty: there is none.
    static std::string ownVersion();
    static std::string broughtVersion();
    // Notes whether an update is made for this app's own files. If not, the next one replaces all.
    static void noteUpdate(bool isExact);
    static bool isUpdateExact();
    // Opens the update over the server list.
    void openPage(const JsonValue& parameters, View* owner) override;
    // The greatest of the versions that a check file lists; empty when it lists none.
    static std::string greatestVersion(const JsonValue& checkFile);

    // --- Loading the tables
    // Whose tables are read, in this order, and what follows once all are.
    void registDependencies(std::vector<Dependency> dependencies, std::function<void()> whenLoaded);
    int getUpdateNums() const { return static_cast<int>(m_dependencies.size()); }

    // What the player reads while so many managers have loaded theirs.
    std::string progressText(int loaded) const;

    // Loads a manager's tables in each frame of the page, which shows how many have theirs; then on into the
    // game. Once loaded, tables stay for the whole process, until setUpdateIndex().
    void loadDependencies(Node& page, std::function<void(int loaded)> progress);
    // After an update: the tables are read anew, and so is the version.
    void setUpdateIndex();

private:
    // Has the disk kept all that updates have brought, and is this still the app that was updated?
    static bool isUpdateWhole();
    // The app has brought what the server names: what updates have left of themselves would hide that.
    bool uncoverOwnFiles();

    static constexpr int notStarted = -1;

    std::vector<Dependency> m_dependencies;
    std::function<void()> m_whenLoaded;
    std::string m_serverHotVersion;
    std::string m_checkFileUrl;
    std::optional<std::string> m_hotVersion;  // Once it was read.
    bool m_isRepairPutOff = false;
    int m_index = notStarted;  // Of the next manager; beyond their number when all are loaded.
};
