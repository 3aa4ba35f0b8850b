#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class BuildingComponent;
class CharacterPropComponent;
class PlayerTouchManager;
class PropComponent;
class PropParent;
class TouchEventData;
struct SavedProp;

/// How the props and screens of one session hear of one another without knowing one another.
class GameEventBus : public SharedObject {
 public:
  using PropEvent = Event<Ref<PropComponent>>;
  using PointerEvent = Event<Ref<PropComponent>, Shared<TouchEventData>>;
  /// The carried prop, the one below it, and where the carried one was when it began to hover.
  using PotentialDropEvent = Event<Ref<PropComponent>, Ref<PropComponent>, Vector3>;
  /// The character's id and its record.
  using CharacterEvent = Event<Text, Shared<SavedProp>>;

  // A prop's life

  /// Its tags are initialised; it rests on nothing yet.
  PropEvent OnPropSpawned;
  /// Of a restored prop, after all that rests on it.
  PropEvent OnPropLoaded;
  PropEvent OnPropWillDespawn;
  PropEvent OnPropDespawned;
  /// The prop that will be destroyed, and the one that destroys or eats it.
  Event<Ref<PropComponent>, Ref<PropComponent>> OnWillDestroyProp;
  /// The other prop, the combining one, both despawned, and the template of the result.
  Event<Ref<PropComponent>, Ref<PropComponent>, Ref<PropComponent>> OnPropCombined;

  // Its moves

  /// It still rests on its surface.
  PropEvent OnPropMoveWillStart;
  PropEvent OnPropMoveStarted;
  /// With the finger's place in the world.
  Event<Ref<PropComponent>, Vector3> OnPropMove;
  /// With its surfaces before and after the drag.
  Event<Ref<PropComponent>, Ref<PropParent>, Ref<PropParent>> OnPropMoveEnded;
  /// With the old surface, which may be none, and the new one.
  Event<Ref<PropComponent>, Ref<PropParent>, Ref<PropParent>> OnPropParentChanged;
  PropEvent OnPropLanded;
  PotentialDropEvent OnPotentialDropStarted;
  PotentialDropEvent OnPotentialDropEnded;

  // Fingers, told of the nearest prop at or above what they touched

  PointerEvent OnPropPointerDown;
  PointerEvent OnPropPointerUp;
  /// Not at the end of a drag.
  PointerEvent OnPropPointerClick;

  // Characters

  Event<Ref<PropComponent>, Ref<CharacterPropComponent>> OnWardrobeItemEquipped;
  CharacterEvent OnCharacterDeletedFromDisk;
  CharacterEvent OnCharacterEditedOnDisk;
  Event<> OnCloseCharacterTray;
  Event<> OnDiscoDanceEffectActiveChanged;

  // The scene

  Event<> OnMapInitCompleted;
  Event<bool> OnBuilderModeActiveChanged;
  /// At the start of every save, when all drags have ended.
  Event<> OnBeforeSave;
  Event<> OnBeforeGamePlayStateExitSave;
  Event<Ref<BuildingComponent>> OnBuildingClick;
  /// The name of its scene, and whether that is available.
  Event<Text, bool> OnBuildingBecameVisible;

  /// A screen does so while it is in front, so that only its props hear of fingers.
  void RegisterToPropPointerEvents(Ref<PlayerTouchManager> touchManager);
  void UnregisterFromPropPointerEvents();

 private:
  static void Translate(const PointerEvent& event, Shared<TouchEventData> touch);

  Connection _pointerDown;
  Connection _pointerUp;
  Connection _pointerClick;
};

}  // namespace Corvane::World
