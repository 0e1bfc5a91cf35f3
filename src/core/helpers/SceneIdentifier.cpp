/*
 * Maps eScene to scene names by position: the enumerator's number is the index into a fixed table.
 * A compile-time check ties the table's length to eScene::MAX, and a bounds check at run time
 * turns numbers outside the table into an empty name.
 */
#include "core/helpers/SceneIdentifier.h"

#include <iterator>

/// The scenes' names, in the order of eScene. Two arenas share a scene.
static constexpr const char* sceneNames[] = {"SplashScene",
                                             "LoadingScene",
                                             "_Game",
                                             "InGameUI",
                                             "Result",
                                             "TagSelection",
                                             "UpgradeScene",
                                             "PrefightScene",
                                             "MainMenuScene",
                                             "SeasonSelectScene",
                                             "EpisodeSelectScene",
                                             "NodeSelectScene",
                                             "TeamSystem",
                                             "PVPModeSelectionScene",
                                             "SelectWrestlerScene",
                                             "_Intro",
                                             "Arena_2",
                                             "Arena_Voltage",
                                             "Arena_Kravix",
                                             "Arena_Kravix",
                                             "Arena_Grandstand",
                                             "Arena_Retro",
                                             "Arena_Ironcage_Interior",
                                             "Arena_Ironcage_Exterior",
                                             "Arena_Halloween2024",
                                             "Arena_Ironcage_Interior_5Star",
                                             "Arena_Nightshift",
                                             "Arena_Grandstand_2",
                                             "Arena_Christmas"};
// Catches an enumerator added without a name, or the reverse. It compares only the counts: two
// names in the wrong order still compile and would give the wrong scene, so a new name must go to
// its enumerator's place.
static_assert(std::size(sceneNames) == static_cast<size_t>(eScene::MAX));

std::string SceneIdentifier::GetSceneString(eScene a_scene)
{
    // A negative value becomes a huge unsigned number here, so the one comparison below rejects
    // both ends. The value 0 gives "SplashScene", while MAX, being equal to the table's size,
    // gives an empty text.
    auto index = static_cast<size_t>(a_scene);
    return index < std::size(sceneNames) ? sceneNames[index] : "";
}
