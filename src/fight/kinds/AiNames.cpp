// The names of this folder's enumerators.
#include "engine/base/EnumTable.h"
#include "fight/kinds/eAIDifficultyArc.h"
#include "fight/kinds/eAIMatrix.h"
#include "fight/kinds/eAiCustEnum.h"

// The value passed in is not read. Its type alone picks this overload, so any value of the enum
// leads to the same table.
const EnumTable& NamesOf(eAiCustEnum)
{
    // Being static, the table is built on the first call and shared by later ones, and the
    // language lets only one thread build it. The numbers are plain literals that the compiler
    // does not compare with the enumerators, so a change to the enum must be repeated here by
    // hand.
    static const EnumTable names{{"None", 0},        {"CloseRange", 1},   {"MediumRange", 2},
                                 {"FarRange", 3},    {"BlockSuccess", 4}, {"BlockSuccessEnder", 5},
                                 {"HitSuccess", 6},  {"HitBlocked", 7},   {"GotHit", 8},
                                 {"GotHitEnder", 9}, {"OppStun", 10},     {"BlockSuccessSpecial", 11},
                                 {"MAX", 12}};
    return names;
}

const EnumTable& NamesOf(eAIDifficultyArc)
{
    // Behaviour_LowRange to Behaviour_HighRange fill 1 to 3, and the two Linear rows 4 and 5. A
    // new row between them would move the later numbers.
    static const EnumTable names{{"Classic", 0},
                                 {"Behaviour_LowRange", 1},
                                 {"Behaviour_MidRange", 2},
                                 {"Behaviour_HighRange", 3},
                                 {"Linear_AI_Health", 4},
                                 {"Linear_Opp_Health", 5},
                                 {"BecomePerfect", 6},
                                 {"DynamicDifficulty", 7},
                                 {"MAX", 8}};
    return names;
}

const EnumTable& NamesOf(eAIMatrix)
{
    // Up to Perfect_Hard, an Easy row is even and its Hard row is the next odd number, as with
    // Wild_Easy 6 and Wild_Hard 7. Test at 10 turns this round: AI_FTUE_Easy is 11 and
    // AI_FTUE_Hard 12. The AI_Class rows have no such pairs.
    static const EnumTable names{{"Normal_Easy", 0},
                                 {"Normal_Hard", 1},
                                 {"Aggro_Easy", 2},
                                 {"Aggro_Hard", 3},
                                 {"Defensive_Easy", 4},
                                 {"Defensive_Hard", 5},
                                 {"Wild_Easy", 6},
                                 {"Wild_Hard", 7},
                                 {"Perfect_Easy", 8},
                                 {"Perfect_Hard", 9},
                                 {"Test", 10},
                                 {"AI_FTUE_Easy", 11},
                                 {"AI_FTUE_Hard", 12},
                                 {"AI_FTUE_2_Easy", 13},
                                 {"AI_FTUE_2_Hard", 14},
                                 {"AI_Class_Brawler", 15},
                                 {"AI_Class_Wildcard", 16},
                                 {"AI_Class_Technician", 17},
                                 {"AI_Class_Powerhouse", 18},
                                 {"AI_Class_HighFlyer", 19},
                                 {"AI_Class_Showman", 20},
                                 {"MAX", 21}};
    return names;
}
