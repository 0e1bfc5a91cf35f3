/*
 * Pairs the name of each button of the fight engine with its number, in one table that is built on
 * first use and handed out by reference from then on.
 */
#include "fight/kinds/ButtonPress.h"

#include "engine/base/EnumTable.h"

// The reference stays valid after the return because the table is static. Callers share that one
// object, so they get it as const.
const EnumTable& NamesOf(ButtonPress)
{
    // Four directions come first, so a numbered button has the number in its name plus 3: Button1
    // is 4 and Button69 is 72. NONE stands last at 74, which means that a zeroed value reads as
    // Foward and not as no button.
    static const EnumTable names{
        {"Foward", 0},    {"Back", 1},      {"Up", 2},        {"Down", 3},      {"Button1", 4},   {"Button2", 5},
        {"Button3", 6},   {"Button4", 7},   {"Button5", 8},   {"Button6", 9},   {"Button7", 10},  {"Button8", 11},
        {"Button9", 12},  {"Button10", 13}, {"Button11", 14}, {"Button12", 15}, {"Button13", 16}, {"Button14", 17},
        {"Button15", 18}, {"Button16", 19}, {"Button17", 20}, {"Button18", 21}, {"Button19", 22}, {"Button20", 23},
        {"Button21", 24}, {"Button22", 25}, {"Button23", 26}, {"Button24", 27}, {"Button25", 28}, {"Button26", 29},
        {"Button27", 30}, {"Button28", 31}, {"Button29", 32}, {"Button30", 33}, {"Button31", 34}, {"Button32", 35},
        {"Button33", 36}, {"Button34", 37}, {"Button35", 38}, {"Button36", 39}, {"Button37", 40}, {"Button38", 41},
        {"Button39", 42}, {"Button40", 43}, {"Button41", 44}, {"Button42", 45}, {"Button43", 46}, {"Button44", 47},
        {"Button45", 48}, {"Button46", 49}, {"Button47", 50}, {"Button48", 51}, {"Button49", 52}, {"Button50", 53},
        {"Button51", 54}, {"Button52", 55}, {"Button53", 56}, {"Button54", 57}, {"Button55", 58}, {"Button56", 59},
        {"Button57", 60}, {"Button58", 61}, {"Button59", 62}, {"Button60", 63}, {"Button61", 64}, {"Button62", 65},
        {"Button63", 66}, {"Button64", 67}, {"Button65", 68}, {"Button66", 69}, {"Button67", 70}, {"Button68", 71},
        {"Button69", 72}, {"Start", 73},    {"NONE", 74}};
    return names;
}
