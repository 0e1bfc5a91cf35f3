#include "social/war/ActiveMemberInfo.h"

#include "core/data/PackedText.h"

#include <algorithm>

static constexpr std::string_view fighterFieldEnd = "91;", memberFieldEnd = "$!";

void DefendingCharacterData::Pack(PackedText& f)
{
    f(m_eName, {});
    f(m_eRarityType, {});
    f(m_rank, 0);
    f(m_level, 0);
    f(m_rating, 0.0f);
    f(m_OverDriveLevel, 0);
    f(m_NodeID, -1);
    f.SkipField(); // skips the empty part after the text's last separator
}

std::string DefendingCharacterData::Pack() const { return PackedText::Write(fighterFieldEnd, *this); }
void DefendingCharacterData::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, fighterFieldEnd, *this);
}

ActiveMemberInfo::ActiveMemberInfo(std::string userName, const std::string& text) : UserName(std::move(userName))
{
    Load(text);
}

int ActiveMemberInfo::DefendersPlaced() const
{
    return static_cast<int>(std::ranges::count_if(m_ListOfDefendingCharacters,
                                                  [](const auto& defender) { return defender.m_NodeID >= 0; }));
}

const DefendingCharacterData* ActiveMemberInfo::GetDefenderAtNode(int node) const
{
    const auto found = std::ranges::find(m_ListOfDefendingCharacters, node, &DefendingCharacterData::m_NodeID);
    return node < 0 || found == m_ListOfDefendingCharacters.end() ? nullptr : &*found;
}

void ActiveMemberInfo::UpdateNodeIndex(int node, int target)
{
    const auto found = std::ranges::find(m_ListOfDefendingCharacters, node, &DefendingCharacterData::m_NodeID);
    if (found == m_ListOfDefendingCharacters.end()) return;
    found->m_NodeID = target;
    IsDirty = true;
}

const ActiveMemberInfo* ActiveMemberInfo::AtNode(const std::vector<ActiveMemberInfo>& members, int node)
{
    const auto found = std::ranges::find_if(
        members, [node](const ActiveMemberInfo& member) { return member.GetDefenderAtNode(node); });
    return found == members.end() ? nullptr : &*found;
}

// --- The saved text, for example "Ann$!1$!<defender>$!2$!<attacker>$!<attacker>$!"

template <class Fighter> static void PackFighters(PackedText& f, std::vector<Fighter>& fighters)
{
    constexpr int most = 10;
    int count = static_cast<int>(fighters.size());
    f(count, 0);
    if (f.IsReading()) fighters.assign(static_cast<size_t>(std::clamp(count, 0, most)), {});
    for (Fighter& fighter : fighters)
        f.Part([&] { return fighter.Pack(); }, [&](const std::string& text) { fighter.Load(text); });
}

namespace {

struct PackedMember
{
    ActiveMemberInfo& member;

    void Pack(PackedText& f)
    {
        // the name in the text is read but not used, since the text's key already contains it
        std::string name = member.UserName;
        f(name);
        PackFighters(f, member.m_ListOfDefendingCharacters);
        PackFighters(f, member.m_ListOfAttackingCharaters);
        f.SkipField();
    }
};

}

std::string ActiveMemberInfo::Pack() const
{
    return PackedText::Write(memberFieldEnd, PackedMember{const_cast<ActiveMemberInfo&>(*this)});
}

void ActiveMemberInfo::Load(const std::string& text)
{
    m_ListOfDefendingCharacters.clear();
    m_ListOfAttackingCharaters.clear();
    if (text.empty()) return;
    PackedMember packed{*this};
    PackedText::Read(text, memberFieldEnd, packed);
    IsDirty = false;
}
