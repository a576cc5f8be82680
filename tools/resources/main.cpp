// Makes the client's pictures, animations, fonts, particles and sounds from the lists in resources/, and
// copies what lies there ready made. Only what changed since the last run is made again.
#include <malloc.h>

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
#include "Tables.h"
#include "Versions.h"
#include "drawn/Drawing.h"

namespace fs = std::filesystem;

namespace {

struct Job {
    Recipe recipe;
    Maker make;
    std::string fingerprint;
    std::vector<std::string> files;  // what it made, now or in an earlier run
};

std::string hashOf(const std::string& text) { return std::to_string(std::hash<std::string>()(text)); }

// Each is a folder of lists, one a room.
const std::map<std::string, Maker> makers = {{"pictures", makePicture},
                                             {"animations", makeAnimation},
                                             {"fonts", makeFont},
                                             {"particles", makeParticles},
                                             {"sounds", makeSound}};

const fs::path drawings = "drawings";
const fs::path versions = "general/download/json/resource_version.json";

std::vector<Recipe> recipesIn(const fs::path& folder) {
    std::vector<Recipe> all;
    for (const fs::path& list : filesIn(folder))
        if (list.extension() == ".txt") std::ranges::move(readRecipes(list), std::back_inserter(all));
    return all;
}

// A newer generator may make something else of the same line. That of sounds and that of all the rest are
// told apart: a new brush is no reason to play all the music again.
std::string generatorOf(bool isForSounds) {
    std::string sources;
    for (const fs::path& file : std::set<fs::path>{fs::recursive_directory_iterator(GENERATOR_SOURCES), {}})
        if (file.has_extension() && (file.parent_path().filename() == "sound") == isForSounds)
            sources += contentOf(file);
    return hashOf(sources);
}

std::vector<Job> readLists(const fs::path& source) {
    std::vector<Job> jobs;
    std::map<std::string, std::string> origins;
    for (const auto& [name, make] : makers) {
        const bool isForSounds = name == "sounds";
        const std::string generator = generatorOf(isForSounds);
        std::vector<Recipe> recipes = recipesIn(source / name);
        if (isForSounds) std::ranges::move(recipesOfMusicAndVoices(source), std::back_inserter(recipes));
        for (Recipe& recipe : recipes) {
            // Real artwork of the same name takes the place of what we would draw.
            if (fs::exists(source / recipe.path)) continue;
            if (auto [first, isNew] = origins.emplace(recipe.path, recipe.origin); !isNew)
                throw std::runtime_error(recipe.origin + ": " + recipe.path + " is already made by " +
                                         first->second);
            const std::string fingerprint =
                hashOf(generator + recipe.fingerprint() + sourceOfDrawing(recipe));
            jobs.push_back({std::move(recipe), make, fingerprint, {}});
        }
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
    // What takes longest comes first, so that nobody waits for the last one.
    std::ranges::stable_partition(jobs, [](const Job* job) { return job->recipe.kind == "music"; });
    {
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(3u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back(work);
    }
    if (failed) throw std::runtime_error("Some resources could not be made");
}

void copyReadyMade(const fs::path& source, const fs::path& target, std::ostream& record) {
    for (fs::recursive_directory_iterator entry(source), end; entry != end; ++entry) {
        const fs::path name = entry->path().lexically_relative(source);
        const bool isJoined = entry->is_directory() && name.extension() == ".json";
        if (isJoined || name == drawings || makers.contains(name.string())) entry.disable_recursion_pending();
        if (!(isJoined || entry->is_regular_file()) || !name.has_parent_path()) continue;
        fs::create_directories((target / name).parent_path());
        if (isJoined)
            std::ofstream(target / name) << readTable(*entry).write();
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
    std::set<std::string> names;
    fs::remove(target / versions);  // The last one is newer than any that was laid there ready-made.
    copyReadyMade(source, target, record);
    if (!fs::exists(source / versions))
        std::ofstream(target / versions) << versionsOfArt(target / "general").write();
    for (const Job& job : jobs) {
        record << job.fingerprint;
        for (const std::string& file : job.files) {
            if (!names.insert(file).second)
                throw std::runtime_error(job.recipe.origin + ": another line makes " + file + ", too");
            record << '\t' << file;
        }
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
    // Each note is a block of some hundred kilobytes, which the heap would take from the system and give
    // back.
    mallopt(M_MMAP_THRESHOLD, 64 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    try {
        fs::create_directories(arguments[2]);
        run(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
