// What teams need to know about the player who owns them.
#pragma once

#include <memory>
#include <string>

class CharacterDetails;
class TeamManager;

class TeamOwner
{
public:
    virtual ~TeamOwner() = default;

    virtual int PlayerLevel() const = 0;
    // These functions find a wrestler or a manager by key; null if the player doesn't own them.
    virtual std::shared_ptr<CharacterDetails> FindCharacter(const std::string& key) const = 0;
    virtual std::shared_ptr<TeamManager> FindManager(const std::string& key) const = 0;
    /// Whether the wrestler has fought in a versus match, and must rest before the next one.
    virtual bool IsResting(const CharacterDetails& character) const = 0;
};
