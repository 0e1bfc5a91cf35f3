// What a player owned at each moment of his game's last life, for tests that kill it. He writes it down at the end of
// each frame, before the disk can have any of that; in the next life he looks up what the save has kept.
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
    /// Before the game starts. Once the save is loaded, the file "said" gets a line that begins with "start whole", or
    /// with "start BROKEN" and what doesn't belong to the same moment as the rest. Where the game begins anew with a
    /// server's copy, another one begins with "again".
    Ledger();

    std::string deed = "start"; // what he does now, in one word

    using Books = std::map<std::string, std::string>; // by section of the save
    static Books WriteBooks();
    /// Without those about events, which may come at any moment.
    static Books WriteBooksWithoutEvents();
    static std::vector<std::string> Differences(const Books& before, const Books& now);

private:
    struct Moment
    {
        double at = 0.0; // seconds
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
    bool m_isNew = true; // the game has loaded another save since
    Connection m_frames;
};
