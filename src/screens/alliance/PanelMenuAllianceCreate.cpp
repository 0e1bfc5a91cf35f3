/*
 * Runs the form for founding an alliance, from empty fields to the request that creates it. The
 * change handlers clean each text as it is typed and call ValidateInput, which only sets how
 * bright the button looks. What really holds back an incomplete form is OnButton_Create, which
 * asks ProblemOfFields again. If nothing is wrong, AttemptSearchForCreation looks for alliances
 * with the same tag, and its answer leads either to a message or to CreateClan, which hands the
 * values to AllianceManager.
 */
#include "screens/alliance/PanelMenuAllianceCreate.h"

#include "backend/QV_Player.h"
#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "online/Question.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"
#include "screens/alliance/popups/PanelPopupCountrySelect.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelMenuAllianceCreate);

using Backend = QV_AsyncMultiplayer;

void PanelMenuAllianceCreate::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, textureIcon, textureCountry, inputName, inputTag, inputDescription, labelNameLimit, labelTagLimit,
            labelDescriptionLimit, labelCountryCode, inputType, buttonCost, priceCost);
    MEMBERS(f, &PanelMenuAllianceCreate::OnClanNameChange, &PanelMenuAllianceCreate::OnClanTagChange,
            &PanelMenuAllianceCreate::OnClanDescChange, &PanelMenuAllianceCreate::OnNameDone,
            &PanelMenuAllianceCreate::OnTagDone, &PanelMenuAllianceCreate::OnDescriptionDone,
            &PanelMenuAllianceCreate::OnButton_Type, &PanelMenuAllianceCreate::OnButton_Icon,
            &PanelMenuAllianceCreate::OnButton_FlagSelect, &PanelMenuAllianceCreate::OnButton_Create);
    SKIPPED(f, selectedClantype, selectedIconIndex, selectedCountryCode);
}

/// Shows below each input field, in the player's language, how long its text may be.
void PanelMenuAllianceCreate::ShowLimits()
{
    const auto limit = [](TextInput& input, Label& label, const AsyncAlliance::AsyncSetting& setting) {
        // The limit of the field and the text that explains it come from the same setting, so they
        // can't disagree.
        input.characterLimit = setting.maximumCharacters;
        label.SetText(AllianceNames::LimitText(setting));
    };
    limit(*inputName, *labelNameLimit, AsyncAlliance::clanNamesetting);
    limit(*inputTag, *labelTagLimit, AsyncAlliance::clanTagsetting);
    limit(*inputDescription, *labelDescriptionLimit, AsyncAlliance::clanDescsetting);
}

/// Empties the form each time that it opens.
void PanelMenuAllianceCreate::PrepareEnablePanel(bool)
{
    ShowLimits();
    const ClanRulesData& rules = Rules();
    priceCost->Show(rules.costType, rules.cost);
    for (const Ref<TextInput>& input : {inputName, inputTag, inputDescription}) input->SetValue("", false);
    selectedClantype = ClanPrivacy::open;
    inputType->SetText(AllianceNames::PrivacyText(selectedClantype));
    // Crest and country are set through the same methods that the popups call, so the stored
    // choice and the picture shown always change together.
    OnIconSelected(0, AlliancePictures::CrestName(0));
    // Suggests the player's own country; if there is no player yet, the code stays empty.
    OnCountryFilter(Player() ? Player()->country : "");
    // Comes last, as it reads the fields emptied above. With an empty name there is a problem at
    // once, so the button starts out dimmed.
    ValidateInput();
}

// --- Filling in the form

void PanelMenuAllianceCreate::OnClanNameChange(const std::string& text)
{
    // The cleaned text is written back first, because ValidateInput reads the field and not the
    // text passed in here.
    inputName->SetValue(AllianceNames::FilterName(text));
    ValidateInput();
}
void PanelMenuAllianceCreate::OnClanTagChange(const std::string& text)
{
    inputTag->SetValue(AllianceNames::FilterTag(text));
    ValidateInput();
}
void PanelMenuAllianceCreate::OnClanDescChange(const std::string& text)
{
    inputDescription->SetValue(AllianceNames::FilterDescription(text));
    ValidateInput();
}

void PanelMenuAllianceCreate::OnNameDone() { UiPointer::Select(&inputTag->Object()); }
void PanelMenuAllianceCreate::OnTagDone() { UiPointer::Select(&inputDescription->Object()); }
void PanelMenuAllianceCreate::OnDescriptionDone()
{
    // After the last field nothing is selected, which ends the typing. The main button is only
    // framed, so founding still takes a press of its own.
    UiPointer::Select(nullptr);
    MenuKeyboard::FrameMainButton();
}

void PanelMenuAllianceCreate::OnButton_Type()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    // Switches between two types only. The value none serves the search page as "any type" and is
    // never chosen here.
    selectedClantype = selectedClantype == ClanPrivacy::open ? ClanPrivacy::closed : ClanPrivacy::open;
    inputType->SetText(AllianceNames::PrivacyText(selectedClantype));
}

void PanelMenuAllianceCreate::OnButton_Icon()
{
    Popups::Open<PanelPopupAllianceIconSelect>(selectedIconIndex, Bind(this, &PanelMenuAllianceCreate::OnIconSelected));
}
void PanelMenuAllianceCreate::OnIconSelected(int index, const std::string& icon)
{
    selectedIconIndex = index;
    textureIcon->SetTexture(AlliancePictures::Crest(icon));
}

void PanelMenuAllianceCreate::OnButton_FlagSelect()
{
    Popups::Open<PanelPopupCountrySelect>(Bind(this, &PanelMenuAllianceCreate::OnCountryFilter), false);
}
void PanelMenuAllianceCreate::OnCountryFilter(const std::string& country)
{
    selectedCountryCode = country;
    textureCountry->SetTexture(AlliancePictures::Flag(country));
    labelCountryCode->SetText(country);
}

/// Dims the button that founds the alliance while the form isn't complete. The player can still press it, and is then
/// told what is missing.
void PanelMenuAllianceCreate::ValidateInput()
{
    constexpr float dimmed = 0.4f;
    // The duration of 0 makes the change immediate, as this runs after each change of a text.
    TweenAlpha::Begin(*buttonCost, 0.0f, ProblemOfFields().empty() ? 1.0f : dimmed);
}

// Checks name, tag and description in this order and returns only the first problem, so the player
// gets one message at a time. Within a field, emptiness comes before length and length before
// rudeness.
std::string PanelMenuAllianceCreate::ProblemOfFields() const
{
    struct Field
    {
        const TextInput& input;
        const AsyncAlliance::AsyncSetting& setting;
        const char* key; // key of the message for an empty field
        // key of the message for a text that IsRude rejects
        const char* rude;
    };
    const Field fields[] = {
        {*inputName, AsyncAlliance::clanNamesetting, "k_POP_ALLIANCE_AL_NAME", "k_POP_ALLIANCE_AL_ERROR_NAME_IN"},
        {*inputTag, AsyncAlliance::clanTagsetting, "k_POP_ALLIANCE_AL_TAG", "k_POP_ALLIANCE_AL_ERROR_TAG_IN"},
        {*inputDescription, AsyncAlliance::clanDescsetting, "k_POP_ALLIANCE_AL_DESC",
         "k_POP_ALLIANCE_AL_ERROR_DESC_IN"}};
    for (const Field& field : fields) {
        // Spaces at the ends don't count, so a name made of spaces alone is treated as empty.
        const std::string typed = Text::Trim(field.input.Value());
        if (typed.empty()) return Texts::Get(field.key);
        // The key for a wrong length is built from the one for an empty field:
        // k_POP_ALLIANCE_AL_TAG becomes k_POP_ALLIANCE_AL_TAG_CHAR. A field added to the table
        // needs a text under both keys.
        if (!field.setting.IsInCharacterLimit(typed))
            return Texts::Format(std::string(field.key) + "_CHAR", field.setting.minimumCharacters);
        if (AllianceNames::IsRude(typed)) return Texts::Get(field.rude);
    }
    return {};
}

// --- Founding the alliance: its tag must be free, then the player pays

void PanelMenuAllianceCreate::OnButton_Create()
{
    const std::string problem = ProblemOfFields();
    problem.empty() ? AttemptSearchForCreation() : OnAllianceOkPopup(API::Create, problem);
}

void PanelMenuAllianceCreate::AttemptSearchForCreation()
{
    using Clans = std::vector<Clan>;
    // Both callbacks hold a copy of the tag, so the answer is compared with the tag that was asked
    // about, even if the field has changed since.
    const std::string tag = Text::Trim(inputTag->Value());
    const auto answer = [this, tag](const Clans* found) {
        // Null means that the search failed, which doesn't show that the tag is free, so the
        // founding stops here.
        if (!found) return OnAllianceOkPopup(API::Create, Texts::Get("k_ALLIANCE_CREATE_SEARCH_FAILURE"));
        // Only an alliance with exactly this tag stops the founding. An empty answer skips the
        // loop and leads straight to CreateClan.
        for (const Clan& clan : *found)
            if (clan->tag == tag) return OnAllianceOkPopup(API::Create, Texts::Get("k_POP_ALLIANCE_AL_ERROR_TAG"));
        CreateClan();
    };
    Question::Ask(
        Backend::OnSearchClansSuccessEvent,
        [tag](Backend& backend, Question::Tag asked) {
            backend.clans.SearchClans({{"attributes.tag", "=" + tag}}, AsyncAlliance::defaultSearchcount, 0, asked);
        },
        Bind(this, answer));
}

void PanelMenuAllianceCreate::CreateClan()
{
    // Texts are trimmed as in ProblemOfFields, so spaces that the checks left out aren't sent
    // either. The crest travels inside customData, built from its index.
    AllianceManager::Instance()->Create({{"name", Text::Trim(inputName->Value())},
                                         {"description", Text::Trim(inputDescription->Value())},
                                         {"membership", EnumText(selectedClantype)},
                                         {"tag", Text::Trim(inputTag->Value())},
                                         {"country", selectedCountryCode},
                                         {"customData", AlliancePictures::CustomData(selectedIconIndex)}});
}
