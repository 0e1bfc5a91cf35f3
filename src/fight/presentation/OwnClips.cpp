/*
 * Gathers clips from two subfolders of an animation folder into one list: first the one named
 * after the fighter's asset, then the one named after the class. Without character details, the
 * list is empty.
 */
#include "fight/presentation/OwnClips.h"

#include "engine/anim/Clip.h"
#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <iterator>

std::vector<std::shared_ptr<Clip>> OwnClips(const std::string& folder, const ControlsScript& fighter)
{
    std::vector<std::shared_ptr<Clip>> clips;
    if (const auto& details = fighter.m_CharacterDetailsRef)
        for (const std::string& owner : {details->m_charAssetName, std::string(EnumText(details->m_characterColors))})
            std::ranges::move(Resources::LoadAll<Clip>("animations/" + folder + "/" + owner),
                              std::back_inserter(clips));
    return clips;
}
