#include "tools/server/Commands.h"

#include <map>
#include <vector>

#include "engine/core/Log.h"

namespace {

struct Known {
    std::map<std::string, Commands::Answer, std::less<>> commands;
    std::map<std::string, Goods, std::less<>> goods;
    std::map<Routine::Moment, std::vector<void (*)(Turn&)>> routines;
};

Known& known() {
    static Known all;
    return all;
}

}  // namespace

Commands::Commands(std::initializer_list<std::pair<const char*, Answer>> commands) {
    for (const auto& [name, answer] : commands) {
        const bool isNew = known().commands.emplace(name, answer).second;
        if (!isNew) logError("Server: two areas answer %s", name);
    }
}

const Commands::Answer* Commands::find(std::string_view name) {
    const auto found = known().commands.find(name);
    return found == known().commands.end() ? nullptr : &found->second;
}

Goods::Goods(const char* kind, Transfer giving, Transfer taking) : give(giving), take(taking) {
    const bool isNew = known().goods.emplace(kind, *this).second;
    if (!isNew) logError("Server: two areas give %s", kind);
}

const Goods* Goods::find(std::string_view kind) {
    const auto found = known().goods.find(kind);
    return found == known().goods.end() ? nullptr : &found->second;
}

Routine::Routine(Moment moment, void (*work)(Turn&)) { known().routines[moment].push_back(work); }

void Routine::run(Moment moment, Turn& turn) {
    for (const auto work : known().routines[moment]) work(turn);
}
