// The abilities that have just begun on one side, by name. Each notice stays for its time; if there are more notices
// than lines, the latest ones wait.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class AbilityBase;
class Label;
enum class eAbilityCategoryType : int;
enum class eCharacterAbility : int;
enum class eCharacterNames : int;

class PanelGameNotificationAbilities : public Component
{
public:
    /// Shows an ability's name for some seconds, or for longer if it is shown already. Some names depend on `owner`,
    /// the character who has the ability. A debuff is shown on the victim's side.
    void Show(eCharacterNames owner, const AbilityBase& ability, float seconds);
    /// Shows that the abilities have ended, if their notices were shown. NONE: all debuffs; MAX: all buffs.
    void Remove(eAbilityCategoryType category);
    void Clear();

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    struct Notice
    {
        eCharacterAbility ability{};
        eAbilityCategoryType category{};
        std::string text;
        float seconds = 0.0f;
        bool isBuff = false;
        bool isDebuff = false;
        bool operator==(const Notice&) const = default;
    };
    using Notices = std::vector<Notice>;
    bool CountDown(Notices& notices, float seconds) const;
    Notices NoticesStillShown() const;
    Notices Standing() const;
    void Refresh();

    std::vector<Ref<Label>> m_lines;
    Notices m_notices;
    ShownInSteps<Notices> m_told{[this] { m_notices = NoticesStillShown(), Refresh(); }};
};
