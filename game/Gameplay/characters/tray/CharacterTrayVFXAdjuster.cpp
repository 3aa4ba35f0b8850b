/*
 * Listens for parent changes and for the end of the map's setup, and each time works out anew
 * whether its prop is in the character tray. Both lists of effects are then set from that one
 * answer, so Adjust may run repeatedly.
 */
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

/// Keeps a prop's effects from smearing when the tray that it is in scrolls: its particles go along, its trails are
/// off.
class CharacterTrayVFXAdjuster : public PropTag {
  void OnPropInitialized(Shared<SavedProp>) override {
    // Listens to the whole session's changes: the prop may hang on a character, and then it is the
    // character's parent that changes.
    UntilDespawn(GetGameEventBus()->OnPropParentChanged.Add(this, [this](const auto&...) { Adjust(); }));
    UntilDespawn(GetGameEventBus()->OnMapInitCompleted.Add(this, &CharacterTrayVFXAdjuster::Adjust));
  }

  void Adjust() {
    const Ref<MapComponent> map = GetGameplaySession()->GetMap();
    // Until there is a tray the effects stay as they are; the event at the end of the map's setup
    // makes up for calls that came too early.
    if (!map || !map->GetCharacterTray()) return;

    const bool isOutside = !GetProp()->IsPropInCharacterTrayRecursive();
    for (Ref<ParticleSystem> particles : _particleSystemsToSetToLocalInTray) particles->SetStaysInWorld(isOutside);
    for (Ref<TrailRenderer> trail : _trailRenderersToDisableInTray) trail->SetEnabled(isOutside);
  }

  List<Ref<ParticleSystem>> _particleSystemsToSetToLocalInTray;
  List<Ref<TrailRenderer>> _trailRenderersToDisableInTray;

  FIELDS(PropTag, _particleSystemsToSetToLocalInTray, _trailRenderersToDisableInTray)
};

REGISTER(CharacterTrayVFXAdjuster)

}  // namespace Corvane::World
