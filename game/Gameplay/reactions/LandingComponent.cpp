/*
 * Passes the session's landing event on for its own prop, and works out anew whether the shadow
 * shows when the prop's parent or falling state changes. Both rest on subscriptions made in
 * OnPropInitialized, which end with the prop.
 */
#include "game/Gameplay/reactions/LandingComponent.h"

#include "game/Gameplay/balls/BallLauncherComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void LandingComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnPropLanded.Add(this, &LandingComponent::OnPropLanded));
  UntilDespawn(GetProp()->OnParentChanged.Add(this, [this](Ref<PropParent>) { UpdateShadow(); }));
  UntilDespawn(GetProp()->GetGravityComponent()->OnFallingDownStateChanged.Add(this, [this](bool) { UpdateShadow(); }));
}

void LandingComponent::OnPropLanded(Ref<PropComponent> prop) {
  // The bus reports the landing of other props too, so they are filtered out here.
  if (prop == GetProp()) _onLanded.Raise();
}

void LandingComponent::UpdateShadow() {
  const Ref<PropParent> surface = GetProp()->GetParentSurface();
  // Without a surface the shadow stays as it was last set.
  if (!_shadow || !surface) return;

  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  const Ref<BallLauncherComponent> ball = GetProp()->GetTag<BallLauncherComponent>();
  // What comes out of the builder's panel hangs there before its drag begins.
  const Ref<MapComponent> map = GetGameplaySession()->GetMap();
  const bool isCarried = (movable && movable->IsDragActive()) || (map && surface == map->GetDragParent());
  const bool isInTheAir = isCarried || GetProp()->IsFallingDown() || (ball && ball->IsLaunched());
  // Here the surface decides: one that belongs to a character, for example, hides the shadow of
  // whatever rests on it.
  const bool isHeldUp = surface->GetLockChildPosition() || surface->GetProp()->GetCharacterPropComponent() ||
                        surface->GetVisualType() == ParentVisualType::Hanger ||
                        surface->GetVisualType() == ParentVisualType::Levitate ||
                        surface->GetVisualType() == ParentVisualType::Pool;
  // Stricter for characters: on a surface of another type than Default they lose the shadow, where
  // an ordinary prop loses it only for the cases above.
  const bool isOffItsFeet =
      GetProp()->GetCharacterPropComponent() && surface->GetVisualType() != ParentVisualType::Default;
  _shadow->SetActive(!isInTheAir && !isHeldUp && !isOffItsFeet);
}

REGISTER(LandingComponent)

}  // namespace Corvane::World
