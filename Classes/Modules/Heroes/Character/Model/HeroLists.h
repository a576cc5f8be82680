#pragma once

#include "Classes/Modules/Heroes/Character/Model/HeroFormulas.h"

// The fourth part of MHero: heroes and their types as pages list them, filtered and in order, and the
// heroes that one tap picks. Whatever an order leaves open goes by type id, then by key.
class HeroLists : public HeroFormulas {
public:
    // After these come the four careers, then fire, water, wood, light and dark.
    enum Filter : int { AllHeroes = 0, FilterCount = 10 };
    enum Order : int {
        ByDefault = 0,
        TeamFirst = 1,  // Plus the team, 0 to 5.
        TrialTeamFirst = 7,
        GradeAsc,
        GradeDesc,
        AwakeAsc,
        AwakeDesc,
        LevelAsc,
        LevelDesc,
        CostAsc,
        CostDesc,
        HpAsc,
        HpDesc,
        AttackAsc,
        AttackDesc,
        DefenseAsc,
        DefenseDesc,
        Newest,
        OrderCount
    };
    static constexpr int MaterialCount = 5;  // Of one strengthening.

    static std::string nameOfFilter(int filter);
    static std::string nameOfOrder(int order);

    // --- Keys of owned heroes
    using HeroFormulas::myHeros;
    static Keys myHeros(int filter, int order, bool withoutLeader = false);
    static Keys myCards(std::initializer_list<CardKind> kinds, int filter, int order);
    static Keys awakeHeros(int filter, int order);  // Those for which the player owns a material.
    static Keys get_notAtFormation();
    static void sort(Keys& keys, int order);

    // --- Type ids
    static Keys allHeros(int filter, int order);    // Those of the handbook,
    static Keys trialHeros(int filter, int order);  // less the cards that don't fight.
    static void idSort(Keys& ids, int order);
    static bool passes(const JsonValue& type, int filter);  // By its row.

    // --- Picks
    // Up to five free cards that nobody will miss: small heroes, then experience cards; of each the main
    // card's nature first.
    static Keys getOneKeySelArray(int nature, Key mainKey);
    // The five strongest free heroes, no two of one type.
    static Keys get_tansuo_CCArrayOf_myheros();
    // The type id of an experience card.
    static std::string getMaoId_by_nature_and_grade(int nature, int grade);

private:
    struct Ordering;

    static const Ordering& orderingOf(int order);
    static Keys inOrder(const std::vector<Listed>& list, int order, auto isWanted);
    static Keys listHeroes(int filter, int order, auto isWanted);
};
