/*
 * Builds the fighters of one team and exchanges the one in the ring. A member has the same index
 * in m_CharDetailsList, in m_playerList and at the end of its object's name, and
 * m_currentPlayerIndex tells who is in the ring. Init sets the characters; CreateCharacters,
 * AddControlScript and ControlScriptStart then complete the fighters in this order. For a tag,
 * m_playerToBeTaggedIn must be set before OnTag, which makes it the current index and connects the
 * newcomer with the opponent.
 */
#include "fight/teams/TagTeam.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/BootStreamScope.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/teams/TagPlayer.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

void TagTeam::Init(Characters characters, std::string identifier)
{
    m_CharDetailsList = std::move(characters);
    m_characterIdentifier = std::move(identifier);
    m_playerList.clear();
    m_currentPlayerIndex = 0;
}

// --- Set-up

bool TagTeam::CreateCharacters(SceneObject& root, bool isPlayer)
{
    m_playerList.clear();
    m_currentPlayerIndex = 0;
    for (int i = 0; i < GetSize(); ++i) {
        const Ptr<TagPlayer> member = CreateSingleCharacter(i, isPlayer);
        // After a failure, the list keeps the members made so far, so the team must not be
        // started.
        if (!member) return false;
        // The place is appended to the team's identifier: the second member of "Player1" becomes
        // "Player11". GetActiveCharacterName builds the same name, and TagManager::IsPlayerGroup
        // searches for its beginning.
        member->m_playerObject = SceneObject::Create(m_characterIdentifier + std::to_string(i), &root);
        m_playerList.push_back(member);
    }
    return true;
}

Ptr<TagPlayer> TagTeam::CreateSingleCharacter(int index, bool isPlayer)
{
    const Ptr<TagPlayer> member = KRN::Objects().Make<TagPlayer>();
    member->m_isPlayer = isPlayer;
    member->m_myTeam = this;
    // Still empty here. It is filled in AddControlScript, when the member has its deck and its
    // controller.
    member->m_moveMap = KRN::Objects().Make<MoveMapBase>();
    if (!member->PreInitialiaze(GetPlayerDetails(index))) return nullptr;
    // Must follow PreInitialiaze, which deals the deck that this thins out.
    member->ExcludeTandemTagMoves(GetTeamMatesCharDetails(index));
    return member;
}

void TagTeam::AddControlScript()
{
    for (size_t i = 0; i < m_playerList.size(); ++i) {
        const Ptr<TagPlayer>& member = m_playerList[i];
        member->Initialiaze(member->m_playerObject->Add<ControlsScript>(), static_cast<int>(i));
        member->m_controlScript->introPlayed = i > 0; // only the first member walks in
        // Ends with this pass of the loop, so it covers filling this member's move map.
        const BootStreamScope own = DeterminismMode::BootStream(member->m_isPlayer);
        member->m_moveMap->Init(member);
    }
}

void TagTeam::ControlScriptStart()
{
    for (const Ptr<TagPlayer>& member : m_playerList) {
        // The physics component is added before the controller starts, but is itself started after
        // it.
        auto& physics = member->m_playerObject->Add<PhysicsScript>();
        member->m_controlScript->MyStart();
        physics.MyStart();
    }
}

// --- Questions

Ptr<TagPlayer> TagTeam::GetActiveTagPlayer() const
{
    // A negative index becomes a huge number by the cast, so one comparison rejects both ends of
    // the range. Before the fighters are made the list is empty, and the result is null.
    const auto index = static_cast<size_t>(m_currentPlayerIndex);
    return index < m_playerList.size() ? m_playerList[index] : nullptr;
}

ControlsScript* TagTeam::GetActivePlayer() const
{
    const Ptr<TagPlayer> active = GetActiveTagPlayer();
    return active ? active->m_controlScript.Get() : nullptr;
}

SceneObject* TagTeam::GetActivePlayerObject() const
{
    const Ptr<TagPlayer> active = GetActiveTagPlayer();
    return active ? active->m_playerObject.Get() : nullptr;
}

std::string TagTeam::GetActiveCharacterName() const
{
    // Built from the index alone, so it gives a name even before the object exists.
    return m_characterIdentifier + std::to_string(m_currentPlayerIndex);
}

Ptr<CharacterDetails> TagTeam::GetPlayerDetails(int index) const
{
    const auto place = static_cast<size_t>(index);
    return place < m_CharDetailsList.size() ? m_CharDetailsList[place] : nullptr;
}

Ptr<CharacterDetails> TagTeam::GetPlayerDetailsByGender(bool isMale) const
{
    const int index = GetPlayerIndexByGender(isMale);
    return index < 0 ? nullptr : m_CharDetailsList[static_cast<size_t>(index)];
}

int TagTeam::GetPlayerIndexByGender(bool isMale) const
{
    const auto found = std::ranges::find_if(m_CharDetailsList, [&](const auto& it) { return it->m_IsMale == isMale; });
    return found == m_CharDetailsList.end() ? -1 : static_cast<int>(found - m_CharDetailsList.begin());
}

TagTeam::Characters TagTeam::GetTeamMatesCharDetails(int index) const
{
    Characters mates = m_CharDetailsList;
    // An index outside the team removes nobody. In a team of three, index 1 leaves the members 0
    // and 2.
    if (index >= 0 && index < GetSize()) mates.erase(mates.begin() + index);
    return mates;
}

bool TagTeam::CanComeIn(int index) const
{
    // The range is tested first, since the last condition reads the list at this index.
    return index >= 0 && index < static_cast<int>(m_playerList.size()) && index != m_currentPlayerIndex &&
           !m_playerList[static_cast<size_t>(index)]->IsDefeated;
}

int TagTeam::GetAnotherAlivePlayerIndex() const
{
    // Goes by the order in the team, not by health; FindPartner uses this when nobody is clearly
    // better.
    for (int i = 0; i < static_cast<int>(m_playerList.size()); ++i)
        if (CanComeIn(i)) return i;
    return -1;
}

// --- Tags

void TagTeam::OnTag()
{
    // Tagging in the fighter who is already in the ring changes nothing. Any other target must be
    // a place in m_playerList.
    if (m_currentPlayerIndex == m_playerToBeTaggedIn) return;
    const Ptr<TagPlayer> leaving = GetActiveTagPlayer();
    // The place and the opponent are read before the leaving fighter is released and hidden,
    // because the newcomer takes over both.
    const Vec3 place = leaving->m_playerObject->Position();
    const Ref<ControlsScript> opponent = leaving->m_controlScript->opControlsScript;
    leaving->m_controlScript->ReleaseCam();
    leaving->m_controlScript->ForgetFighting();
    leaving->m_playerObject->SetActive(false);
    // The old index is saved before it is overwritten: a change from 0 to 1 leaves 0 here and 1 as
    // current. From the next line on, GetActiveTagPlayer returns the newcomer.
    m_playerIndexTaggedOut = m_currentPlayerIndex;
    m_currentPlayerIndex = m_playerToBeTaggedIn;

    const Ptr<TagPlayer> coming = GetActiveTagPlayer();
    coming->m_playerObject->SetActive(true);
    KRN::SetCurrentCharacters();
    // Both directions are needed; otherwise the opponent would still be facing the fighter who has
    // left.
    coming->m_controlScript->SetOpponentAfterTagComplete(*opponent);
    opponent->SetOpponentAfterTagComplete(*coming->m_controlScript);
    coming->m_playerObject->SetPosition(place);
    if (KRN::cameraScript) KRN::cameraScript->FindPlayers();
    coming->m_controlScript->SetSkinnedMeshRenderer(true);
}

void TagTeam::DisableNonPlaying()
{
    for (size_t i = 0; i < m_playerList.size(); ++i) {
        const Ptr<TagPlayer>& member = m_playerList[i];
        // Comes before the test for the active member, so that the fighter in the ring gets this
        // call too.
        member->m_controlScript->InitHealthManager();
        if (static_cast<int>(i) == m_currentPlayerIndex) continue;
        member->m_playerObject->SetActive(false);
        // OnTag reverses this and the line above for the member who comes in.
        member->m_controlScript->SetSkinnedMeshRenderer(false);
    }
}

void TagTeam::Describe(Fields& f)
{
    MEMBERS(f, m_CharDetailsList, m_currentPlayerIndex, m_playerToBeTaggedIn, m_playerIndexTaggedOut,
            m_characterIdentifier, m_playerList);
}
