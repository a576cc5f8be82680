// Makes the client's pictures, animations, fonts, particles and sounds from the lists in resources/, and
// copies what lies there ready made. Only what changed since the last run is made again.
#include <algorithm>
#include <atomic>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "Recipe.h"
#include "drawn/Drawing.h"
#include "engine/core/JsonValue.h"

namespace fs = std::filesystem;

namespace {

struct Job {
    Recipe recipe;
    Maker make;
    std::string fingerprint;
    std::vector<std::string> files;  // what it made, now or in an earlier run
};

std::string contentOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::string hashOf(const std::string& text) { return std::to_string(std::hash<std::string>()(text)); }

// Each is a folder of lists, one a room.
const std::map<std::string, Maker> makers = {{"pictures", makePicture},
                                             {"animations", makeAnimation},
                                             {"fonts", makeFont},
                                             {"particles", makeParticles},
                                             {"sounds", makeSound}};

const fs::path drawings = "drawings";

std::set<fs::path> filesIn(const fs::path& folder) { return {fs::directory_iterator(folder), {}}; }

std::vector<Recipe> recipesIn(const fs::path& folder) {
    std::vector<Recipe> all;
    for (const fs::path& list : filesIn(folder))
        if (list.extension() == ".txt") std::ranges::move(readRecipes(list), std::back_inserter(all));
    return all;
}

std::vector<Job> readLists(const fs::path& source) {
    // A newer generator may draw the same line differently.
    const std::string generator = hashOf(contentOf("/proc/self/exe"));
    std::vector<Job> jobs;
    std::map<std::string, std::string> origins;
    for (const auto& [name, make] : makers)
        for (Recipe& recipe : recipesIn(source / name)) {
            // Real artwork of the same name takes the place of what we would draw.
            if (fs::exists(source / recipe.path)) continue;
            if (auto [first, isNew] = origins.emplace(recipe.path, recipe.origin); !isNew)
                throw std::runtime_error(recipe.origin + ": " + recipe.path + " is already made by " +
                                         first->second);
            const std::string fingerprint =
                hashOf(generator + recipe.fingerprint() + sourceOfDrawing(recipe));
            jobs.push_back({std::move(recipe), make, fingerprint, {}});
        }
    return jobs;
}

// The record of the last run: a line for each job, with its fingerprint and its files.
std::map<std::string, std::vector<std::string>> readRecord(const fs::path& path) {
    std::map<std::string, std::vector<std::string>> record;
    std::ifstream file(path);
    for (std::string text; std::getline(file, text);) {
        std::istringstream words(text);
        std::string fingerprint;
        std::getline(words, fingerprint, '\t');
        for (std::string name; std::getline(words, name, '\t');) record[fingerprint].push_back(name);
    }
    return record;
}

void makeAll(std::vector<Job*> jobs, const fs::path& target) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex output;
    auto work = [&] {
        for (size_t i; (i = next++) < jobs.size();) {
            Job& job = *jobs[i];
            try {
                fs::create_directories((target / job.recipe.path).parent_path());
                job.files = job.make(job.recipe, target);
                for (const std::string& name : job.recipe.unknownValues())
                    throw std::runtime_error("\"" + name + "\" means nothing here");
            } catch (const std::exception& error) {
                const std::lock_guard lock(output);
                std::cerr << job.recipe.origin << ": " << job.recipe.path << ": " << error.what() << "\n";
                failed = true;
            }
        }
    };
    {
        std::vector<std::jthread> workers;
        for (int i = 0; i < 3; ++i) workers.emplace_back(work);
    }
    if (failed) throw std::runtime_error("Some resources could not be made");
}

void addPart(JsonValue& table, const JsonValue& part, const std::string& origin) {
    for (const auto& [name, value] : part.members()) {
        if (!table.has(name))
            table.set(name, value);
        else if (table[name].isObject() && value.isObject())
            addPart(table.edit(name), value, origin);
        else if (table[name] != value)
            throw std::runtime_error(origin + ": another part has a different \"" + std::string(name) + '"');
    }
}

// A table that several rooms fill is a folder with the table's name, and a part for each room in it.
void joinTable(const fs::path& folder, const fs::path& target) {
    JsonValue table = JsonValue::object();
    for (const fs::path& path : filesIn(folder)) {
        std::string error;
        const JsonValue part = JsonValue::parse(contentOf(path), &error);
        if (!part.isObject()) throw std::runtime_error(path.string() + ": no table; " + error);
        addPart(table, part, path.string());
    }
    std::ofstream(target) << table.write();
}

void copyReadyMade(const fs::path& source, const fs::path& target, std::ostream& record) {
    for (fs::recursive_directory_iterator entry(source), end; entry != end; ++entry) {
        const fs::path name = entry->path().lexically_relative(source);
        const bool isJoined = entry->is_directory() && name.extension() == ".json";
        if (isJoined || name == drawings || makers.contains(name.string())) entry.disable_recursion_pending();
        if (!(isJoined || entry->is_regular_file()) || !name.has_parent_path()) continue;
        fs::create_directories((target / name).parent_path());
        if (isJoined)
            joinTable(*entry, target / name);
        else
            fs::copy_file(*entry, target / name, fs::copy_options::update_existing);
        record << "copy\t" << name.string() << '\n';
    }
}

void run(const fs::path& source, const fs::path& target) {
    readDrawings(source / drawings);
    std::vector<Job> jobs = readLists(source);
    const fs::path recordPath = target / ".made";
    auto old = readRecord(recordPath);
    // A run that is cut short leaves no record, so that nothing half written is taken for done.
    fs::remove(recordPath);

    std::vector<Job*> changed;
    for (Job& job : jobs) {
        const auto made = old.find(job.fingerprint);
        if (made == old.end()) {
            changed.push_back(&job);
        } else {
            job.files = made->second;
            old.erase(made);
        }
    }
    for (const auto& [fingerprint, files] : old)
        for (const std::string& file : files)
            if (fingerprint != "copy" || !fs::exists(source / file)) fs::remove(target / file);
    makeAll(changed, target);

    std::ostringstream record;
    copyReadyMade(source, target, record);
    for (const Job& job : jobs) {
        record << job.fingerprint;
        for (const std::string& file : job.files) record << '\t' << file;
        record << '\n';
    }
    std::ofstream(recordPath) << record.str();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "Usage: make_resources LISTS OUTPUT\n";
        return 2;
    }
    try {
        fs::create_directories(arguments[2]);
        run(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
