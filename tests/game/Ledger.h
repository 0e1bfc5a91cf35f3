// For tests that kill the game. At the end of each frame, notes what the player owns, before the game can have written
// that to the disk. At the next start, compares these notes with what the save has kept.
//
//     Ledger ledger;
//     StartGame();
//     ledger.deed = "buy";
#pragma once

#include "engine/base/Event.h"

#include <fstream>
#include <map>
#include <string>
#include <vector>

class Fields;

class Ledger
{
public:
    /// Must be created before the game starts. Once the save is loaded, the file "said" gets a line: "start whole" if
    /// all parts of the save are from the same moment, otherwise "start BROKEN" and the parts that aren't. If the game
    /// restarts with a server's copy, another line follows, with "again" in place of "start".
    Ledger();

    std::string deed = "start"; // what the player is doing, in one word

    using Books = std::map<std::string, std::string>; // contents of a save, by section
    static Books WriteBooks();
    /// What a save would contain now, without the entries about events, which may change at any moment.
    static Books WriteBooksWithoutEvents();
    static std::vector<std::string> Differences(const Books& before, const Books& now);

private:
    struct Moment
    {
        double at = 0.0; // time of this moment in seconds
        std::string deed;
        bool isMusicMuted = false;
        Books books;
        void Describe(Fields& f);
    };

    static std::string Compare(const std::vector<Moment>& before, const Moment& now);
    void Note();
    void LookUp(const Moment& found);

    Moment m_last;
    std::ofstream m_file;
    bool m_isNew = true; // true until Note is called for the first time after the game has loaded a save
    Connection m_frames;
};
