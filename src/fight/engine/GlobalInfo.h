// The settings of fights, and the few of them that change during a fight.
#pragma once

#include "fight/engine/options/AIOptions.h"
#include "fight/engine/options/BlockOptions.h"
#include "fight/engine/options/BounceOptions.h"
#include "fight/engine/options/CameraOptions.h"
#include "fight/engine/options/CharacterRotationOptions.h"
#include "fight/engine/options/ComboOptions.h"
#include "fight/engine/options/CounterHitOptions.h"
#include "fight/engine/options/DebugOptions.h"
#include "fight/engine/options/GameGUI.h"
#include "fight/engine/options/HitOptions.h"
#include "fight/engine/options/InputOptions.h"
#include "fight/engine/options/KnockDownOptions.h"
#include "fight/engine/options/LanguageOptions.h"
#include "fight/engine/options/RoundOptions.h"
#include "fight/engine/options/StageOptions.h"
#include "fight/engine/options/TrainingModeOptions.h"
#include "fight/hands/InputReferences.h"
#include "fight/kinds/ExecutionBufferType.h"
#include "fight/moves/frames/SoundEffect.h"

class KRNCharacterInfo;

class GlobalInfo : public DataAsset
{
public:
    LanguageOptions selectedLanguage;
    bool p1CPUControl = false; // whether the computer plays this side
    bool p2CPUControl = false;
    int fps = 60;                 // frames of a move in a second; stuns are counted in these frames, too
    float gameSpeed = 1.0f;       // the normal speed, from which slow motion starts
    int executionBufferTime = 10; // frames for which a move that was requested early waits
    ExecutionBufferType executionBufferType = ExecutionBufferType::OnlyMoveLinks;
    float gravity = 0.37f;
    float m_winnerAnimDuration = 0.0f; // seconds that the winner's pose lasts
    bool detect3D_Hits = false;
    std::vector<LanguageOptions> languages{1};
    CameraOptions cameraOptions;
    CharacterRotationOptions characterRotationOptions;
    RoundOptions roundOptions;
    BounceOptions groundBounceOptions;
    BounceOptions wallBounceOptions;
    CounterHitOptions counterHitOptions;
    ComboOptions comboOptions;
    BlockOptions blockOptions;
    KnockDownOptions knockDownOptions;
    HitOptions hitOptions;
    GameGUI gameGUI;
    std::vector<InputReferences> player1_Inputs; // the buttons of each side, of which every fight makes copies
    std::vector<InputReferences> player2_Inputs;
    InputOptions inputOptions;
    std::shared_ptr<StageOptions> selectedStage;
    std::vector<std::shared_ptr<StageOptions>> stages;
    DebugOptions debugOptions;
    TrainingModeOptions trainingModeOptions;
    AIOptions aiOptions;

    // --- Lines of the commentators
    std::vector<SoundEffect> ParryVOEffects;
    std::vector<SoundEffect> StunnedVOEffects;
    std::vector<SoundEffect> LackOfActionVOEffects;
    std::vector<SoundEffect> MatchEndVOEffects;
    Vec2 SubmissionLoopVOLimits{0.0f}; // commentators only speak while the hold's timer is in this range
    // seconds between two lines of the commentators about a hold; below, about an exchange of strikes
    float GapBetweenSubmissionLoops = 0.0f;
    float GapBetweenToetoToes = 0.0f;

    bool music = true;
    bool soundfx = true;
    float musicVolume = 1.0f;
    float soundfxVolume = 1.0f;

    // --- State of the running fight
    std::shared_ptr<KRNCharacterInfo> player1Character;
    std::shared_ptr<KRNCharacterInfo> player2Character;
    int currentRound = 0;
    bool lockInputs = false;
    bool lockMovements = false;

    /// Whether a fight can use these settings, for which they need a stage.
    bool IsFit() const override { return selectedStage != nullptr; }
    void Describe(Fields& f) override;
};
