#include "game/arena/CornerPartners.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/arena/WaitingFighter.h"
#include "game/arena/WatchfulHead.h"
#include "roster/CharacterDetails.h"

constexpr float besideRopes = 3.27f, firstPlace = 2.55f, apart = 0.85f; // metres from the ring's middle

void CornerPartners::Describe(Fields& f) { SKIPPED(f, m_areCalled, m_partners); }

void CornerPartners::OnFrame()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    if (!std::exchange(m_areCalled, true))
        for (int player : {1, 2}) Call(player);
    for (const Partner& partner : m_partners) {
        const TagTeam& team = *TagManager::Current().TeamOf(partner.player);
        const ControlsScript& fighter = *team.m_playerList[static_cast<size_t>(partner.member)]->m_controlScript;
        if (!partner.figure) continue;
        partner.figure->SetActive(!fighter.Object().IsActive());
        partner.figure->Get<WatchfulHead>()->watched = KRN::GetControlsScript(3 - partner.player)->Object();
    }
}

/// Everybody of a team, since each may have to wait.
void CornerPartners::Call(int player)
{
    const TagTeam& team = *TagManager::Current().TeamOf(player);
    const float side = player == 1 ? -1.0f : 1.0f;
    for (int member = 0; team.GetSize() > 1 && member < team.GetSize(); ++member) {
        const CharacterDetails& him = *team.GetPlayerDetails(member);
        const auto looks = Resources::Load<ObjectTemplate>(
            "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(him) + "/" + him.GetCharacterPrefab(true));
        if (!looks) continue;
        SceneObject& figure = SceneObject::Create("Partner");
        const float place = firstPlace - apart * static_cast<float>(member);
        figure.SetPosition({side * place, 0.0f, besideRopes});
        figure.SetRotation(FromEuler({0.0f, 180.0f, 0.0f}));
        auto& fighter = figure.Add<WaitingFighter>();
        fighter.looks = looks;
        const bool isHeavy =
            him.m_characterColors == eCharacterColors::POWERHOUSE || him.m_characterColors == eCharacterColors::BRAWLER;
        fighter.idleClip = isHeavy ? "IdleHeavy" : "IdleLight";
        fighter.gestures = {isHeavy ? "TauntHeavy" : "TauntLight", "Taunt"};
        fighter.secondsToFirst = 5.0f + 4.0f * static_cast<float>(member) + side;
        fighter.secondsBetween = 17.0f;
        figure.Add<WatchfulHead>().widestTurn = 60.0f;
        m_partners.push_back({figure, player, member});
    }
}
