/*
 * Lists the fields of the fight settings for Fields, in the order in which the class declares
 * them. The list holds the settings as well as the state of the running fight, so a new field has
 * to be added here too if Fields is to know it.
 */
#include "fight/engine/GlobalInfo.h"

#include "engine/base/Fields.h"

void GlobalInfo::Describe(Fields& f)
{
    MEMBERS(f, selectedLanguage, p1CPUControl, p2CPUControl, fps, gameSpeed, executionBufferTime, executionBufferType,
            gravity, m_winnerAnimDuration, detect3D_Hits, languages, cameraOptions, characterRotationOptions,
            roundOptions, groundBounceOptions, wallBounceOptions, counterHitOptions, comboOptions, blockOptions,
            knockDownOptions, hitOptions, gameGUI, player1_Inputs, player2_Inputs, inputOptions, selectedStage, stages,
            debugOptions, trainingModeOptions, aiOptions, ParryVOEffects, StunnedVOEffects, LackOfActionVOEffects,
            MatchEndVOEffects, SubmissionLoopVOLimits, GapBetweenSubmissionLoops, GapBetweenToetoToes, music, soundfx,
            musicVolume, soundfxVolume, player1Character, player2Character, currentRound, lockInputs, lockMovements);
}
