// The names of this folder's enumerators.
#include "engine/base/EnumTable.h"
#include "fight/kinds/eCardBlockableType.h"
#include "fight/kinds/eCardIcon.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eChargeType.h"
#include "fight/kinds/eLoopType.h"
#include "fight/kinds/eMoveGender.h"
#include "fight/kinds/eMoveType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/ePinType.h"
#include "fight/kinds/eTandemTagCategory.h"

// The argument only selects the overload. The ten functions here each own a separate table, so
// equal names in two of them, such as TAG_TRANSITION, do not clash.
const EnumTable& NamesOf(eMoveType)
{
    // NONE is -1, so the first real kind, DASH_FOWARD, is 0 and a row's place in the list is its
    // value plus 1: TAP is the fourth row and has the value 2. A zeroed value therefore means a
    // dash and not NONE.
    static const EnumTable names{{"NONE", -1},
                                 {"DASH_FOWARD", 0},
                                 {"DASH_BACKWARD", 1},
                                 {"TAP", 2},
                                 {"SWIPE", 3},
                                 {"CHARGE", 4},
                                 {"BLOCK", 5},
                                 {"SPECIAL_MOVE", 6},
                                 {"IDLE", 7},
                                 {"SWIPE_FAR", 8},
                                 {"DASH_FORWARD_FAR", 9},
                                 {"UNBLOCKABLE", 10},
                                 {"SIGNATURE", 11},
                                 {"SUPER", 12},
                                 {"TAUNT", 13},
                                 {"TAG_TRANSITION", 14},
                                 {"AUTO_MOVE", 15},
                                 {"MAX", 16}};
    return names;
}

// Some names also occur in eMoveType with other numbers: TAG_TRANSITION is 6 here and 14 there,
// AUTO_MOVE is 7 here and 15 there. Going from one enum to the other takes a mapping and not a
// cast.
const EnumTable& NamesOf(eCardTier)
{
    // Here NONE is 0, unlike in eMoveType, so a zeroed tier reads as no tier. The four SP rows are
    // in one run from 2 to 5.
    static const EnumTable names{{"NONE", 0},           {"BASIC", 1},        {"SP_CHARGE", 2},
                                 {"SP_SHARED", 3},      {"SP_SIGNATURE", 4}, {"SP_SUPER", 5},
                                 {"TAG_TRANSITION", 6}, {"AUTO_MOVE", 7},    {"MAX", 8}};
    return names;
}

const EnumTable& NamesOf(eChargeType)
{
    // MAX is one more than the last real kind, so the values from 1 to MAX - 1, that is 1 to 3,
    // are the real charges.
    static const EnumTable names{{"NONE", 0}, {"CHARGE_GRAB", 1}, {"CHARGE_PUNCH", 2}, {"CHARGE_KICK", 3}, {"MAX", 4}};
    return names;
}

const EnumTable& NamesOf(eCardBlockableType)
{
    // There is no NONE and no MAX. A zeroed value reads as UNBLOCKABLE, so a field of this type
    // needs a set value if the move can be blocked.
    static const EnumTable names{{"UNBLOCKABLE", 0}, {"BLOCKABLE", 1}, {"TAG_TRANSITION", 2}};
    return names;
}

const EnumTable& NamesOf(eCardIcon)
{
    // The values run from 0 to 8 without a gap and without a MAX row, so a loop over the icons
    // can't take its end from a name in this table.
    static const EnumTable names{{"NONE", 0},   {"AERIAL", 1}, {"HOLD", 2}, {"STRIKE", 3}, {"THROW", 4},
                                 {"WEAPON", 5}, {"SMASH", 6},  {"KICK", 7}, {"CHOKE", 8}};
    return names;
}

const EnumTable& NamesOf(eLoopType)
{
    // The rows from STANDING_DAZED to CRAB_START have the values 1 to 7. A loop added at the end
    // takes the number 8, and MAX then has to become 9.
    static const EnumTable names{{"NONE", 0},       {"STANDING_DAZED", 1},  {"LADDER_VORK", 2},
                                 {"IRISH_WHIP", 3}, {"STANDING_BEHIND", 4}, {"TOP_ROPE_GROUND", 5},
                                 {"TURNBUCKLE", 6}, {"CRAB_START", 7},      {"MAX", 8}};
    return names;
}

const EnumTable& NamesOf(eMoveGender)
{
    // COMMON is a value of its own and not a combination of bits: it is 2, while MALE_ONLY is 0
    // and FEMALE_ONLY is 1. A test for one gender has to accept COMMON separately.
    static const EnumTable names{{"MALE_ONLY", 0}, {"FEMALE_ONLY", 1}, {"COMMON", 2}, {"MAX", 3}};
    return names;
}

const EnumTable& NamesOf(eTandemTagCategory)
{
    // Generic is 0, so it is also what a zeroed category reads as.
    static const EnumTable names{{"Generic", 0}, {"CharacterSpecific", 1}};
    return names;
}

// These numbers are not those of ButtonPress, though both enums speak of buttons: 5 is Block here
// and Button2 there.
const EnumTable& NamesOf(eMyButton)
{
    // The families have fixed offsets: Tap_1 to Tap_10 are the number plus 11, so Tap_4 is 15, and
    // Swipe_1 to Swipe_10 are the number plus 25, so Swipe_4 is 29. The EXTRA rows lie between the
    // families. After Hand_Over at 77 the next row is MAX at 1209, so the numbers from 78 to 1208
    // have no name here.
    static const EnumTable names{{"NONE", 0},          {"Dash_Back", 1},       {"Dash_Fwd", 2},
                                 {"Dash_Fwd_Far", 3},  {"Taunt_Generic_1", 4}, {"Block", 5},
                                 {"Charge_In", 6},     {"Charge_Attack", 7},   {"Charge_1", 8},
                                 {"Charge_2", 9},      {"Charge_3", 10},       {"EXTRA_6", 11},
                                 {"Tap_1", 12},        {"Tap_2", 13},          {"Tap_3", 14},
                                 {"Tap_4", 15},        {"Tap_5", 16},          {"Tap_6", 17},
                                 {"Tap_7", 18},        {"Tap_8", 19},          {"Tap_9", 20},
                                 {"Tap_10", 21},       {"EXTRA_7", 22},        {"EXTRA_8", 23},
                                 {"EXTRA_9", 24},      {"EXTRA_10", 25},       {"Swipe_1", 26},
                                 {"Swipe_2", 27},      {"Swipe_3", 28},        {"Swipe_4", 29},
                                 {"Swipe_5", 30},      {"Swipe_6", 31},        {"Swipe_7", 32},
                                 {"Swipe_8", 33},      {"Swipe_9", 34},        {"Swipe_10", 35},
                                 {"EXTRA_11", 36},     {"EXTRA_12", 37},       {"EXTRA_13", 38},
                                 {"EXTRA_14", 39},     {"Tag_In", 40},         {"Tag_Out", 41},
                                 {"EXTRA_15", 42},     {"EXTRA_16", 43},       {"Ladder_Attempt", 44},
                                 {"Body_Slam", 45},    {"Press_Slam", 46},     {"Choke_Slam", 47},
                                 {"Headbutt", 48},     {"Power_Bomb", 49},     {"Double_Bomb", 50},
                                 {"Clothesline", 51},  {"Bear_Hug", 52},       {"Airplane_Spin", 53},
                                 {"Spine_Buster", 54}, {"Side_Slam", 55},      {"Drill", 56},
                                 {"Belly_Bump", 57},   {"Elbow_Drop", 58},     {"Giant_Swing", 59},
                                 {"Running_Knee", 60}, {"Back_Breaker", 61},   {"Windmill", 62},
                                 {"Drop_Kick", 63},    {"Cross_Body", 64},     {"Sky_Splash", 65},
                                 {"Spin_Kick", 66},    {"Rising_Knee", 67},    {"Meteor", 68},
                                 {"Ankle_Lock", 69},   {"Taunt_Heavy", 70},    {"Taunt_Light", 71},
                                 {"Chin_Lock", 72},    {"Arm_Bar", 73},        {"Crab", 74},
                                 {"Chair_Shot", 75},   {"Ladder_Splash", 76},  {"Hand_Over", 77},
                                 {"MAX", 1209}};
    return names;
}

const EnumTable& NamesOf(ePinType)
{
    // The named values end with Crab at 8, but MAX is 57. A loop up to MAX meets 48 numbers, 9 to
    // 56, that have no row.
    static const EnumTable names{{"None", 0}, {"Generic", 1},   {"Ankle_Lock", 2}, {"Boot", 3}, {"Leap", 4},
                                 {"Sofa", 5}, {"Chin_Lock", 6}, {"Arm_Bar", 7},    {"Crab", 8}, {"MAX", 57}};
    return names;
}
