// What it takes to enter an event, who may take part, and how it looks.
#pragma once

#include "engine/base/Result.h"
#include "fight/episodes/EntryEligibilty.h"
#include "items/kinds/eTitle.h"

class Json;

struct ModeData
{
    // --- Its price

    eCurrency costType = eCurrency::None;
    int cost = 0;
    int disc_cost = -1; // none
    bool IsDiscounted = false;

    int Cost() const { return IsDiscounted && disc_cost >= 0 ? disc_cost : cost; }

    // --- Whom it admits

    EntryEligibilty entry; // of the wrestlers
    int unlockLevel = 0;   // the player's, as is the rest
    int stageUnlockLevel = 0;
    int memberCountRestriction = 0;
    bool season_pass = false, vip_pass = false;
    eTitle ShowForTitle = eTitle::NONE;     // only who has it sees the event
    eTitle EligibleForTitle = eTitle::NONE; // only he may enter

    bool GetEligible(const CharacterDetails& character) const; // to set out
    /// Whether anything but tags, levels, places and passes keeps somebody out.
    bool GetEligibilityActive() const;
    /// An event is hidden from players to whom it isn't open, and who couldn't do anything about it.
    bool IsShown() const;
    bool HasTitle() const;
    /// The player has reached the stage among VIPs that the mode takes.
    bool HasVipStage() const;
    /// The player has reached that stage, and his VIP pass lets him in.
    bool HasVipAccess() const;
    /// The player has somebody whom it admits, and the title and the passes that it asks for.
    bool CanEnter() const;

    // --- Where and how

    double latitude = 0.0, longitude = 0.0, radius = 0.0;
    std::string locationStr; // what the place is called
    std::string location;
    std::string iconName, bgName;

    bool GetEligibilityLocation() const { return latitude != 0.0 && longitude != 0.0 && radius != 0.0; }

    /// What the data doesn't speak of stays as it is.
    Result<void> CopyFrom(const Json& data);

private:
    Result<void> ReadEligibility(const Json& data);
};
