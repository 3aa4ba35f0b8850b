/*
 * Reveals the map's hidden props one after another on the first visit. TrySpawnFTUEProps collects
 * them into _hiddenProps, Update takes them from its end at a fixed interval, and Disabled shows
 * whatever is left.
 */
#include "game/screens/builder/BuilderStateFTUE.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void BuilderStateFTUE::TrySpawnFTUEProps() {
  const Shared<FtueManager> tutorials = ManagerSystem::Instance()->GetFtueManager();
  if (tutorials->IsBuilderTutorialComplete()) return;

  SpawnChildren(_gameplaySession->GetMap()->GetProp());
  // Marked as finished once the list is built, not when the last prop has appeared; Disabled
  // covers an early end.
  tutorials->FinishBuilderTutorial();
}

void BuilderStateFTUE::SpawnChildren(Ref<PropComponent> map) {
  const float middle = _gameplaySession->GetWorldCamera()->GetTransform()->GetPosition().x;
  const auto distance = [&](const Ref<PropComponent>& prop) {
    return std::abs(prop->GetTransform()->GetPosition().x - middle);
  };
  // A clone, so that sorting leaves the map's own child order alone.
  List<Ref<PropComponent>> pieces = map->GetChildren().Clone();
  std::ranges::stable_sort(pieces.Items(), {}, distance);
  for (Ref<PropComponent> piece : pieces) ListHidden(piece);
  // Update pops from the end. Pieces at distances 4, 1 and 2 are listed as 1, 2, 4 and reversed,
  // so 1 appears first, and parents still precede their children.
  std::ranges::reverse(_hiddenProps.Items());
}

void BuilderStateFTUE::ListHidden(Ref<PropComponent> prop) {
  if (!prop->GetOwner()->IsActive()) _hiddenProps.Add(prop);
  for (Ref<PropComponent> child : prop->GetChildren()) ListHidden(child);
}

void BuilderStateFTUE::Update() {
  _timer += Clock::GetDeltaTime();
  // Long frames catch up: at 0.05 between props, 0.12 seconds reveal two and leave 0.02.
  while (_timer > _secondsBetween && !_hiddenProps.IsEmpty()) {
    _timer -= _secondsBetween;
    const Ref<PropComponent> prop = _hiddenProps.Last();
    _hiddenProps.RemoveAt(_hiddenProps.Count() - 1);
    if (!prop || prop->IsDespawning()) continue;
    prop->GetOwner()->SetActive(true);
    PlaySpawnVFX(prop);
  }
  // Idle time must not add up, or a later list would appear in one burst.
  if (_hiddenProps.IsEmpty()) _timer = 0;
}

void BuilderStateFTUE::Disabled() {
  for (Ref<PropComponent> prop : std::exchange(_hiddenProps, {})) {
    if (prop) prop->GetOwner()->SetActive(true);
  }
}

void BuilderStateFTUE::PlaySpawnVFX(Ref<PropComponent> prop) {
  const Ref<Transform> root = prop->GetVfxRootGameObject()->GetTransform();
  const Ref<SceneObject> effect = Instantiate(_spawnPropVfx, root);
  const Ref<TimelineDirector> director = effect->RequireComponent<TimelineDirector>();
  director->SetTrackBinding("VfxRootTransform", root);
  director->RefreshBindings();
  // The subscription ends with the effect.
  director->GetPlayer()->Completed.Add([effect](const auto&) { Destroy(effect); }).Keep();
  director->GetPlayer()->PlayFromStart();
  VfxPlayerComponent::DrawAboveProps(effect);
}

REGISTER(BuilderStateFTUE)

}  // namespace Corvane::World
