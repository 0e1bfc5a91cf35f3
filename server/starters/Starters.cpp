#include "server/starters/Starters.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Resources.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "player/Donations.h"
#include "server/GameServers.h"
#include "services/platform/Device.h"

void Starters::AddTo(GameServers& servers)
{
    DataAsset::Register<AbilityCategoryDetails, AbilityCollection>(); // the tables of the wrestlers' abilities
    GameVariables::Instance().Load();
    AddAccounts(servers);
    AddOpponents(servers);
    AddAlliances(servers);
    AddItems(servers);
    servers.SetHighestScores(Device::BuildVersion(), HighestScores);
}

std::string Starters::FileOf(const std::string& name) { return "services/accounts/" + name + ".json"; }

void Starters::AddAccounts(GameServers& servers)
{
    for (const char* name : {"Ann", "Beth"}) {
        const Json account = Json::Parse(Resources::ReadFile(FileOf(name)).value_or("")).ValueOr(Json());
        if (account.IsNull()) continue;
        servers.AddPlayer({.attributes = account["attributes"],
                           .scores = account["scores"],
                           .money = account["money"],
                           .save = account["save"],
                           .isSignedIn = true});
    }
}

void Starters::AddItems(GameServers& servers)
{
    for (const auto& [name, description] : Donations::Load().KnownToServers())
        servers.AddItem(Json::Members{
            {"name", name}, {"description", description}, {"parents", Json::List()}, {"status", "ACTIVE"}});
}
