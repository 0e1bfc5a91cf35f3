// Records what a player sees of a linked match, step by step, in words that are the same on both devices.
#pragma once

#include "core/graphics/PostProcessingScriptable.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/WidgetScreen.h"
#include "engine/ui/Widgets.h"
#include "fight/effects/VFXObject.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/notices/PanelGameCinematic.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/hud/notices/PanelGameNotificationAbilities.h"
#include "fight/hud/notices/PanelGameNotificationBanner.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"

#include <algorithm>
#include <set>

// Keeps one set of strings for each lockstep step, describing what the screen shows, and compares
// two such recordings. Take() files what Look() gathers under the current step, Write() and Read()
// turn a recording into text and back, and Without() lists what lasted on one device but was
// missing on the other. The comparison relies on both devices counting steps alike, and on naming
// players by number instead of by their side of the screen.
class Sights
{
public:
    using Sight = std::set<std::string>;

    /// Notes what is visible now. Must be called after each frame.
    void Take() { m_steps.resize(static_cast<size_t>(std::max(LocalMpLockstepStream::Frame(), 0)) + 1, Look()); }

    std::string Write() const
    {
        std::string text;
        // A step where nothing was visible still gets its line, since the position of a line is
        // the number of its step.
        for (const Sight& sight : m_steps) text += Text::Join(std::vector(sight.begin(), sight.end()), "\t") + "\n";
        return text;
    }
    static Sights Read(const std::string& text)
    {
        Sights sights;
        for (const std::string& line : Text::Lines(text)) {
            const std::vector<std::string> words = Text::Split(line, "\t");
            sights.m_steps.emplace_back(words.begin(), words.end());
        }
        return sights;
    }

    /// Returns what was visible on this device for a while, but never on the other one around that time. What was
    /// visible only briefly doesn't count, since it comes from wrong predictions.
    Sight Without(const Sights& other) const
    {
        // Each step is judged by the 30 steps around it: step 100 by steps 85 to 114. Starting at
        // 15 keeps the unsigned subtraction below from wrapping around, and the upper bound keeps
        // the window inside both recordings. Recordings of 30 steps or fewer therefore yield
        // nothing.
        constexpr size_t around = 15;
        // Being a set, this reports a lasting difference once per hundred steps, because the step
        // is rounded down in the entry: 1234 becomes 1200.
        Sight found;
        for (size_t step = around; step + around < std::min(m_steps.size(), other.m_steps.size()); ++step)
            for (const std::string& what : m_steps[step]) {
                if (what.ends_with(ownNotice)) continue;
                // sizeof counts the terminating zero, so this takes three characters, the player
                // with the space: "P1 " from "P1 health 850". A notice thus also counts as seen
                // where the other device shows that player a private one instead.
                const std::string inItsPlace = what.substr(0, sizeof("P1")) + ownNotice;
                const auto isThere = [&](const Sight& sight) {
                    return sight.contains(what) || sight.contains(inItsPlace);
                };
                const auto near = [&](const Sights& seen) {
                    return std::span(seen.m_steps).subspan(step - around, 2 * around);
                };
                // It must be absent from the other device's whole window and present in all of
                // this one's. A wrong prediction that is corrected after 10 steps fails the second
                // condition.
                if (std::ranges::none_of(near(other), isThere) && std::ranges::all_of(near(*this), isThere))
                    found.insert(what + ", step " + std::to_string(step / 100 * 100));
            }
        return found;
    }

private:
    static inline const std::string ownNotice = "reads what is for this player alone";

    // Rounding hides tiny differences between the devices: 0.52 and 0.54 both become 5.
    static std::string Tenths(float value) { return std::to_string(std::lround(value * 10.0f)); }

    static void AddArena(Sight& sight)
    {
        for (const VFXObject* effect : Scenes::FindComponents<VFXObject>())
            if (!effect->IsAvailable()) sight.insert(EnumText(effect->Playing()));
        const ArenaManager* arena = KRN::MyLevelManager ? KRN::MyLevelManager->m_arenaManager.Get() : nullptr;
        if (!arena || !arena->m_mainScreen) return;
        // Multiplied by 10 first, so light is compared in hundredths: 0.52 becomes 52.
        sight.insert("light " + Tenths(arena->WantedLight().surroundings * 10.0f));
        if (const auto* look = Camera::Main()->Get<PostProcessingScriptable>()) sight.insert(look->m_PPSettingsPath);
        // Unlike the arena and its screen, these aren't checked for null: a main screen must have
        // an object "Words" with a WidgetScreen.
        const auto& screen = *arena->m_mainScreen->Object().FindDeep("Words")->Get<WidgetScreen>();
        const auto* words = screen.IsOn() ? screen.Widgets().GetInChildren<Label>() : nullptr;
        if (words) sight.insert("big screen: " + words->Text());
    }

    /// Whether this notice is only shown to the player whom it concerns. The other device may show another one in its
    /// place.
    static bool IsForOneAlone(const std::string& notice)
    {
        // A new notice that only one player gets must be added here, or Without() will report it
        // as a difference.
        constexpr const char* keys[] = {
            "k_TOO_LATE",        "k_REVERSE_TOO_LATE", "k_REVERSE_KEEP", "k_REVERSE_KEEP_SUPER", "k_REVERSE_FORBIDDEN",
            "k_REVERSE_BLOCKED", "k_HOLD_OVER",        "k_TAG_OTHERS",   "k_TAG_IN_SPECIAL",     "k_TAG_ON_MAT",
            "k_TAG_IN_CHARGE",   "k_TAG_IN_BLOCK",     "k_TAG_HELD_UP",  "k_TAG_TOO_SOON",       "k_MANAGER_WAITS"};
        // A banner only offers its finished text, so the keys are looked up and compared as the
        // player reads them.
        return std::ranges::any_of(keys, [&](const char* key) { return Texts::Get(key) == notice; });
    }

    static void AddNotices(Sight& sight, const PanelGameNotification& panel)
    {
        const std::string sides[] = {"P" + std::to_string(HudSides::PlayerOn(true)) + " ",
                                     "P" + std::to_string(HudSides::PlayerOn(false)) + " "};
        const auto add = [&](bool isLeft, const PanelGameNotificationBanner& banner) {
            // The position decides whether a banner counts, since its label alone doesn't tell
            // whether it is in view.
            const bool isIn = std::abs(banner.Object().LocalPosition().x) < 300.0f;
            const std::string text = banner.label->Text();
            // Index 0 is the left side, hence the negation.
            if (isIn) sight.insert(sides[!isLeft] + (IsForOneAlone(text) ? ownNotice : text));
        };
        add(true, *panel.objActionPlayer), add(false, *panel.objActionOpponent);
        add(true, *panel.objMovePlayer), add(false, *panel.objMoveOpponent);
        add(true, *panel.objComboPlayer), add(false, *panel.objComboOpponent);
        for (const Label* line : panel.objAbilityPlayer->Object().GetAllInChildren<Label>())
            sight.insert(sides[0] + line->Text());
        for (const Label* line : panel.objAbilityOpponent->Object().GetAllInChildren<Label>())
            sight.insert(sides[1] + line->Text());
    }

    // Panels that don't exist at the moment are left out, so this also works while no fight is on
    // the screen.
    static Sight Look()
    {
        Sight sight;
        AddArena(sight);
        if (const auto* panel = Scenes::FindComponent<PanelGameNotification>()) AddNotices(sight, *panel);
        if (const auto* frame = Scenes::FindComponent<PanelGameCinematic>(); frame && frame->IsOpen())
            sight.insert("frame " + frame->labelText->Text());
        if (const auto* bars = Scenes::FindComponent<PanelGamePlayer>())
            for (const bool isLeft : {true, false}) {
                const auto& side = isLeft ? bars->playerObj : bars->opponentObj;
                const std::string player = "P" + std::to_string(HudSides::PlayerOn(isLeft));
                sight.insert(player + " health " + Tenths(side->barHealth->Value()));
                const Grid& signs = isLeft ? *bars->gridAbilityPlayer : *bars->gridAbilityOpponent;
                // Signs that have almost faded away don't count, as a player would hardly notice
                // them.
                for (const Sprite* sign : signs.Object().GetAllInChildren<Sprite>())
                    if (sign->FinalAlpha() > 0.2f) sight.insert(player + " " + sign->SpriteName());
            }
        return sight;
    }

    // The index is the lockstep step. If Take() skips some, resize() fills them with the present
    // sight: after step 4, a call at step 7 sets 5, 6 and 7. A second call at the same step
    // changes nothing, and a lower step cuts off the later ones.
    std::vector<Sight> m_steps;
};
