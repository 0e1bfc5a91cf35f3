// Where the player is at home: the first server that has known his account, wherever it has been since. What this
// device has of him is for that one, and for playing without any. At another server he begins with a copy, and whatever
// happens there stays there: no stranger changes his save, his login or the content of his game.
#pragma once

#include <string>
#include <vector>

namespace HomeServer {

/// When the game starts, before anything is read that belongs to one of them.
void Enter();
/// The one that the game talks to, as it hears itself called: "play.example.org"; empty where there is none.
std::string Here();
/// Where it was last; empty while no server has known him.
std::string Home();
/// That one first, then all where it was before: it may go back there, or have two at a time.
std::vector<std::string> Addresses();
bool IsHere();
/// The id of his account there.
const std::string& Account();
/// Of a file or a folder that each server has for itself, its path in the data folder.
std::string PathOf(const std::string& name);

/// This one has proven that it knows the device from an address where he was at home. It has moved, or had only stood
/// there before.
void Believe();
/// It knows the account whose save lies here, or the one that he has at home. Where that has moved, he has moved, too.
void Settle(const std::string& account);
/// This server doesn't know the player, but another one may: from now on he has a copy here, too.
void Leave();
/// Until it was known for that one, he had a copy here. True: it is left, and the game has to begin anew with what he
/// has at home.
bool Return();

}
