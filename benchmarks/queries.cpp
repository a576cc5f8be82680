// Asks the tables' managers about every row, and counts what they allocate beside the text that they return.
#include <cstdlib>
#include <new>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "benchmarks/Bench.h"
#include "benchmarks/Tables.h"

namespace {

// Each thread has its own count, so what other threads allocate meanwhile doesn't fall on a query.
thread_local long allocations = 0;

// Anything but a string is taken to need no allocation, so whatever such a result does allocate
// counts as extra.
int allocationsOfResult(const auto&) { return 0; }
// A short text fits into the string object itself. A larger capacity than an empty string has
// means one block on the heap, and so 1.
int allocationsOfResult(const std::string& text) { return text.capacity() > std::string().capacity(); }

// Gathers the counts over several tables: take chooses the rows, the asks after it go through
// them, and figures comes last.
class QueryCount {
public:
    // The ids are copied, since the table goes at the end of this method. The totals stay as they
    // are from table to table.
    void take(const char* file) {
        Table table(file);
        table.load();
        m_ids.clear();
        for (const auto& [id, row] : table.rows().members()) m_ids.emplace_back(id);
    }

    // A query that allocates too much gets a figure of its own.
    void ask(const char* name, auto query) {
        long extra = 0;
        for (const std::string& id : m_ids) {
            query(id);  // A manager comes to life at the first question.
            const long before = allocations;
            // The result is kept in a variable so that its own block can be deducted. If the count
            // goes from 100 to 103 and the result is a long text, 103 - 100 - 1 leaves 2 extra.
            const auto result = query(id);
            extra += allocations - before - allocationsOfResult(result);
        }
        // Each row counts once, although it is asked twice.
        m_asked += std::ssize(m_ids);
        m_extra += extra;
        if (extra > 0) m_wasteful.emplace_back(name, extra);
    }

    Figures figures() const {
        Figures all{{"asked", m_asked}, {"extra_allocations", m_extra}};
        all.insert(all.end(), m_wasteful.begin(), m_wasteful.end());
        return all;
    }

private:
    std::vector<std::string> m_ids;
    long m_asked = 0, m_extra = 0;
    Figures m_wasteful;
};

// The query's own text becomes the name of its figure. The macro needs a QueryCount named count
// where it is used.
#define ASK(query) count.ask(#query, [](const std::string& id) { return query(id); })

void askOfHeroes(QueryCount& count) {
    count.take("json/samurai_list.json");
    ASK(MHero::gradeOfId), ASK(MHero::natureOfId), ASK(MHero::offOfId), ASK(MHero::rangeOfId);
    ASK(MHero::expTypeOfId), ASK(MHero::hpMaxOfId), ASK(MHero::skillFactorOfId);
    ASK(MHero::nameOfId), ASK(MHero::descOfId), ASK(MHero::careerNameOfId), ASK(MHero::natureNameOfId);
    ASK(MHero::talentOneOfId), ASK(MHero::talentTwoLvMaxOfId), ASK(MHero::talentTwoCondLvOfId);
    ASK(MHero::pathImgOfId), ASK(MHero::pathHeadOfId), ASK(MHero::pointOfFace);
}

void askOfItems(QueryCount& count) {
    count.take("json/item.json");
    ASK(MItem::nameOfId), ASK(MItem::descOfId), ASK(MItem::typeOfId), ASK(MItem::overlayOfId);
    ASK(MItem::APOfId), ASK(MItem::cycleOfSeed), ASK(MItem::fontColorOfId);
}

// Each take replaces the ids, so a query has to stand below the table whose rows it understands:
// bossOfGroup gets groups, not monsters.
void askOfSkillsAndMonsters(QueryCount& count) {
    count.take("json/skill_list.json");
    ASK(MSkill::nameOfId), ASK(MSkill::descOfId), ASK(MSkill::fontColorOfId), ASK(MSkill::pathIconOfId);
    count.take("json/monster_list.json");
    ASK(MMonster::nameOfId), ASK(MMonster::hpOfId), ASK(MMonster::modelOfId), ASK(MMonster::skill1OfId);
    count.take("json/monster_group.json");
    ASK(MMonster::bossOfGroup);
}

#undef ASK

// The session and the tables have to be there before the first question.
const Benchmark tableQueries("table_queries", [] {
    const Session session;
    loadPackagedTables();
    QueryCount count;
    askOfHeroes(count);
    askOfItems(count);
    askOfSkillsAndMonsters(count);
    return count.figures();
});

}  // namespace

// For the whole program: one addition more than the library's own.
void* operator new(std::size_t size) {
    // The library's new[] comes through here as well, so arrays are counted too.
    ++allocations;
    // malloc may return null for a size of 0, which would look like a failure here, so at least
    // one byte is asked for.
    if (void* block = std::malloc(size > 0 ? size : 1)) return block;
    throw std::bad_alloc();
}

// The blocks come from malloc, so both forms of delete must give them back with free.
void operator delete(void* block) noexcept { std::free(block); }
void operator delete(void* block, std::size_t) noexcept { std::free(block); }
