/*
 * Turns worn options into folded props. An option whose definition has a spawn strategy is handed
 * to that strategy; otherwise the default path spawns the given template, or else the option's
 * folded prop, colours it from the wearer's recipe and puts it in place. PullOff joins the steps
 * for a finger: it lists what is worn, spawns the props, drops the groups from the wearer and
 * gives the first prop to the touch. No state is kept between calls, and colours are read from the
 * wearer, so spawning has to come before the drop.
 */
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/log/CvLog.h"

namespace Corvane::World::FoldedClothingPropSpawnUtils {

namespace {

// The callers here use the result unchecked, so an option passed in needs a
// CharacterSkinPartOption as its definition.
Ref<CharacterSkinPartOption> DefinitionOf(Option option) {
  return option->GetDefinition().As<CharacterSkinPartOption>();
}

// Leaves the folded prop in its own colour if the wearer has no customization, the prop can't be
// coloured, the option has no variations or the recipe has no slot for its group.
void PassOnWornColor(Ref<PropComponent> wearer, Option option, Ref<PropComponent> folded) {
  const auto customization = wearer->GetCharacterCustomizationComponent();
  const auto color = folded->GetTag<PropColorComponent>();
  const Ref<ColorVariationSet> set = option->GetDefinition()->GetColorVariationSet();
  if (!customization || !color || !set) return;

  Shared<CharacterCustomizationSlot> slot;
  if (!customization->GetUnsavedCharacterRecipe()->TryGetSlot(option->GetDefinition()->GetGroup(), slot)) return;
  // The index in the recipe may not fit the set: with 4 variations, 6 becomes 3 and -1 becomes 0.
  const int index = std::clamp(slot->ColorVariationIndex, 0, set->GetVariations().Count() - 1);
  const Shared<ColorVariation> variation = set->GetVariations()[index];
  color->SetColorVariation(variation->GetGuid());
}

Ref<PropComponent> SpawnFolded(Ref<PropComponent> spawner, Option option, Ref<SceneObject> prefab) {
  CvLog::Report.LeaveBreadcrumb("SpawnFoldedProp: " + spawner->GetId().ToString());
  const Shared<PropLifeTimeUtils> life = spawner->GetGameplaySession()->GetPropLifeTimeUtils();
  // A given template wins over the option's own folded prop.
  const Ref<PropComponent> folded = prefab ? life->Spawn(prefab, /*animated=*/true)
                                           : life->Spawn(DefinitionOf(option)->GetFoldedProp(), /*animated=*/true);
  PassOnWornColor(spawner, option, folded);
  return folded;
}

}  // namespace

bool CanAttachToProp(Ref<PropComponent> prop) {
  // Nor a mannequin: it would put on what it has just taken off, and so for ever.
  return !prop->HasLabel(PropLabel::Character) && !prop->GetCharacterCustomizationComponent();
}

void SpawnAsFoldedPropObjectsUsingOptionStrategy(Ref<PropComponent> spawner, Option option, Vector3 position,
                                                 List<Ref<SceneObject>> spawnedObjects, bool fallToSurface) {
  // A strategy takes over the whole job, adding to the list included; the default path below adds
  // its one prop itself.
  if (const auto strategy = DefinitionOf(option)->GetFoldedPropSpawnStrategy()) {
    return strategy->SpawnAsFoldedPropObjects(spawner->GetOwner(), option, position, spawnedObjects, fallToSurface);
  }
  const Ref<PropComponent> folded = SpawnAsFoldedPropUsingDefaultStrategy(spawner, option, position, fallToSurface);
  if (spawnedObjects) spawnedObjects.Add(folded->GetOwner());
}

Ref<PropComponent> SpawnAsFoldedPropUsingDefaultStrategy(Ref<PropComponent> spawner, Option option, Vector3 position,
                                                         bool fallToSurface, Ref<SceneObject> foldedPrefab) {
  const Ref<PropComponent> folded = SpawnFolded(spawner, option, foldedPrefab);
  folded->GetTransform()->SetPosition(position);
  // The position is set first, so that the fall starts from it.
  if (fallToSurface) FallStraightDown(folded, &CanAttachToProp);
  return folded;
}

// Doesn't ask the option's strategy, and nothing falls: the surface takes the prop at that
// position.
Ref<PropComponent> SpawnInParentUsingDefaultStrategy(Ref<PropComponent> spawner, Option option, Ref<PropParent> surface,
                                                     Vector3 position) {
  const Ref<PropComponent> folded = SpawnFolded(spawner, option, nullptr);
  surface->ForceAddChild(folded, position, /*animate=*/true);
  return folded;
}

List<Option> GetWornOptions(Ref<PropComponent> wearer, const Groups& groups) {
  const Ref<CharacterCustomizationComponent> customization = wearer->GetCharacterCustomizationComponent();
  List<Option> options;
  // Several components can draw parts of one option: a shirt drawn as three parts gives one entry,
  // not three. Components without an option are passed over.
  const auto add = [&](Option option) {
    if (option && !options.Contains(option)) options.Add(option);
  };
  for (const auto& component : customization->GetSkinPartComponentsWearing(groups)) add(component->GetSkinPartOption());
  for (const Option& addon : customization->GetAddonsWearing(groups)) add(addon);
  return options;
}

Ref<MovableComponent> PullOff(Ref<PropComponent> wearer, const Groups& groups, Shared<TouchEventData> touch) {
  const Vector3 finger(Vector2(touch->GetCurrentWorldPosition()), 0);
  const List<Option> worn = GetWornOptions(wearer, groups);

  // They are made while they are still worn, for their colours and pictures.
  List<Ref<SceneObject>> spawned;
  for (const Option& option : worn) {
    // An option without a folded form yields no prop, but its group is still among those dropped
    // below.
    if (!DefinitionOf(option)->CanDropAsFoldedProp()) continue;
    SpawnAsFoldedPropObjectsUsingOptionStrategy(wearer, option, finger, spawned, /*fallToSurface=*/false);
  }
  // The finger carries something only if the first worn option can be folded. If a hat that can't
  // is worn before a scarf that can, the list holds just the scarf, which then falls, and the
  // result is null. With nothing worn the list is empty, so worn.First() isn't reached.
  const bool carriesFirst = !spawned.IsEmpty() && DefinitionOf(worn.First())->CanDropAsFoldedProp();
  wearer->GetCharacterCustomizationComponent()->Drop(groups);

  // Starts at 1 when the first prop is kept for the finger, else at 0 so that all of them fall.
  for (int i = carriesFirst ? 1 : 0; i < spawned.Count(); ++i) {
    FallStraightDown(spawned[i]->RequireComponent<PropComponent>(), &CanAttachToProp);
  }
  if (!carriesFirst) return nullptr;

  const Ref<PropComponent> carried = spawned.First()->RequireComponent<PropComponent>();
  wearer->GetGameplaySession()->GetMap()->GetDragParent()->ForceAddChild(carried, finger, /*animate=*/false);
  const Ref<MovableComponent> movable = carried->GetMovableComponent();
  // The finger is already down, so the new prop is told of the press and then of the drag, in that
  // order, to join the gesture midway.
  movable->OnPointerDown(touch);
  movable->OnDrag(touch);
  return movable;
}

}  // namespace Corvane::World::FoldedClothingPropSpawnUtils
