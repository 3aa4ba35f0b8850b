/*
 * Starts the dentist activity for the patient, whether through the sign or Begin. When the chair
 * is loaded on the way back from it, the end times of the tool videos are kept and the patient
 * reacts; otherwise they are cleared.
 */
#include "engine/core/Frame.h"
#include "engine/core/Task.h"
#include "game/Gameplay/activities/MiniGameChair.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/managers/PlayTime.h"
#include "game/places/doctor/DentistToolVideos.h"

namespace Corvane::World {

/// Where somebody sits to have the teeth cared for.
class DentistChair : public MiniGameChair {
 public:
  /// For the sign beside it.
  void LoadDentistMiniGame() {
    // Checked before the event is posted, so that a start is counted only when the activity is
    // loaded as well.
    if (!GetPatient() || !IsGameplayStateInFront()) return;
    MinigameDentistStart::Create(GetTimeSinceFirstStartAppMs(), GetPatientId()).Post();
    LoadMiniGame<DentistMiniGameStateData>();
  }
  void Begin() override { LoadDentistMiniGame(); }

 private:
  void OnPropLoaded() override {
    MiniGameChair::OnPropLoaded();
    if (IsBackFromMiniGame()) {
      ShowTeeth();
    } else {
      DentistToolVideos::EndTimes.clear();
    }
  }

  /// The patient is pleased, once the animator runs.
  Task<> ShowTeeth() {
    // Chair and patient are checked after the wait, since either may be gone a frame later.
    co_await NextFrame();
    if (IsAlive() && GetPatient()) GetPatient()->GetCharacterAnimatorController()->SetDressActionTrigger(false);
  }

  uint32_t GetMiniGameState() const override { return DentistMiniGameStateData::State; }

  FIELDS(MiniGameChair)
};

REGISTER(DentistChair, &DentistChair::LoadDentistMiniGame)
ON_RESET(Game, [] { DentistToolVideos::EndTimes.clear(); })

}  // namespace Corvane::World
