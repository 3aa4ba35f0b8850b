#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class ICharacterSkinPartOption;
class TouchEventData;

/// Turns what is worn into the props that lie about. One that can take colours gets those in which its spawner wears
/// it.
namespace FoldedClothingPropSpawnUtils {

using Option = Ref<ICharacterSkinPartOption>;
using Groups = ReadOnlyList<Ref<CharacterCustomizationGroup>>;

/// Folded clothes fall past characters and mannequins.
bool CanAttachToProp(Ref<PropComponent> prop);

/// Appends what it spawns to the list, which may be none.
void SpawnAsFoldedPropObjectsUsingOptionStrategy(Ref<PropComponent> spawner, Option option, Vector3 position,
                                                 List<Ref<SceneObject>> spawnedObjects, bool fallToSurface);
/// Without a template it is that of the option's folded prop.
Ref<PropComponent> SpawnAsFoldedPropUsingDefaultStrategy(Ref<PropComponent> spawner, Option option, Vector3 position,
                                                         bool fallToSurface, Ref<SceneObject> foldedPrefab = nullptr);
Ref<PropComponent> SpawnInParentUsingDefaultStrategy(Ref<PropComponent> spawner, Option option, Ref<PropParent> surface,
                                                     Vector3 position);

/// Each once: those that are drawn, then those of addon props.
List<Option> GetWornOptions(Ref<PropComponent> wearer, const Groups& groups);
/// Takes off what it wears of these groups. The first of the folded props that come of it is under the finger then,
/// and is returned if there is one; the others fall.
Ref<MovableComponent> PullOff(Ref<PropComponent> wearer, const Groups& groups, Shared<TouchEventData> touch);

}  // namespace FoldedClothingPropSpawnUtils

}  // namespace Corvane::World
