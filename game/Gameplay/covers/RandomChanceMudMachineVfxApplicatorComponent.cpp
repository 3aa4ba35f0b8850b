/*
 * Rolls for one fixed effect on its own prop and takes that same effect off again. Run, ClearVfx
 * and ClearVfxIfMapProp are registered for calls from outside, while an edit of the character
 * clears it through an event that is heard until the prop despawns. No state is kept here: whether
 * the effect is on is asked of the holder each time.
 */
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/VfxCatalog.h"
#include "game/util/MiscUtils.h"

namespace Corvane::World {

void RandomChanceMudMachineVfxApplicatorComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnCharacterEditedOnDisk.Add(
      this, &RandomChanceMudMachineVfxApplicatorComponent::HandleCharacterEdited));
}

void RandomChanceMudMachineVfxApplicatorComponent::Run() {
  // The roll is made only if the effect is off. A different effect doesn't stop it and is replaced
  // on success.
  if (GetHasVfxApplied() || !MiscUtils::RandomBool(_chanceToApply)) return;
  _vfxHolder->ApplyVfx(_vfxCatalogEntry, GetProp(), /*triggeredByUser=*/true, /*instant=*/false,
                       /*reapplyIfAlreadyActive=*/true);
}

bool RandomChanceMudMachineVfxApplicatorComponent::GetHasVfxApplied() const {
  return _vfxHolder->CanClearVfx(_vfxCatalogEntry);
}

void RandomChanceMudMachineVfxApplicatorComponent::ClearVfx() {
  _vfxHolder->ClearVfx(_vfxCatalogEntry, /*instant=*/false);
}

void RandomChanceMudMachineVfxApplicatorComponent::ClearVfxIfMapProp() {
  if (GetGameplaySession()->GetMap()) ClearVfx();
}

void RandomChanceMudMachineVfxApplicatorComponent::HandleCharacterEdited(Text characterId, Shared<SavedProp>) {
  const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent();
  // The event comes for any edited character, so the id has to match. A prop without a character
  // ignores it.
  if (character && character->GetCharacterId() == characterId) ClearVfx();
}

REGISTER(RandomChanceMudMachineVfxApplicatorComponent, &RandomChanceMudMachineVfxApplicatorComponent::Run,
         &RandomChanceMudMachineVfxApplicatorComponent::ClearVfx,
         &RandomChanceMudMachineVfxApplicatorComponent::ClearVfxIfMapProp)

}  // namespace Corvane::World
