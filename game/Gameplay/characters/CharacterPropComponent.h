#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class CharacterActionsAndEmojisComponent;
class CharacterAnimatorController;
class CharacterCatalogEntry;
class CharacterFaceControllerComponent;
class CharacterTalkbackComponent;
class MudMachineVFXHolder;
class SynchronizeTransformComponent;
class SynchronizeTransformWithJointComponent;
enum class CharacterBodyHeightFlags : int;
enum class CharacterBodyShapeFlags : int;
enum class ParentVisualType : int;

/// Makes a prop a character: it is the way to all its other parts, and tells its animator what happens to it.
class CharacterPropComponent : public PropTag, public ITouchHandler {
 public:
  /// The character that a tap on this prop means: itself, or whoever wears it. May be none.
  static Ref<CharacterPropComponent> GetClickedCharacter(Ref<PropComponent> clickedPropComponent);

  /// What it is saved under. The prop's id becomes the same.
  const Text& GetCharacterId() const { return _characterId; }
  void SetCharacterId(Text characterId);

  Ref<CharacterAnimatorController> GetCharacterAnimatorController() const { return _characterAnimatorController; }
  Ref<CharacterCatalogEntry> GetCharacterCatalogEntry() const { return _characterCatalogEntry; }
  Ref<CharacterCustomizationComponent> GetCharacterCustomizationComponent() const {
    return _characterCustomizationComponent;
  }
  Ref<CharacterActionsAndEmojisComponent> GetCharacterActionsAndEmojisComponent() const {
    return _characterActionsAndEmojisComponent;
  }
  Ref<CharacterFaceControllerComponent> GetCharacterFaceControllerComponent() const {
    return _characterFaceControllerComponent;
  }
  Ref<CharacterTalkbackComponent> GetCharacterTalkbackComponent() const { return _characterTalkbackComponent; }
  Ref<MudMachineVFXHolder> GetMudMachineVFXHolder() const { return _mudMachineVFXHolder; }
  /// Where the effects of options are attached.
  Ref<SynchronizeTransformWithJointComponent> GetWardrobeVFXSynchronizeWithJoint() const {
    return _wardrobeVFXSynchronizeWithJoint;
  }
  Ref<Transform> GetDefaultMouthTransform() const { return _defaultMouthTransform; }
  /// The joint, not the surface that follows it.
  Ref<Transform> GetLeftHandTransform() const;

  /// Either may be none.
  void GetPropsHeldByCharacter(Ref<PropComponent>& leftHandProp, Ref<PropComponent>& rightHandProp) const;
  /// A pet that both arms carry, or none.
  Ref<PropComponent> GetPropInArms() const;
  /// Whether that child would stay in the location when the character is deleted.
  bool IsNotCharacterSlot(Ref<PropComponent> prop) const;

  void MoveToTray();
  /// Turns it round, and lets it settle on its surface again.
  void MirrorProp();

  // The animator's BodyTypeFlags hold one bit of each. The one that isn't set yet becomes Medium, or Average.
  void SetBodyHeightFlags(CharacterBodyHeightFlags bodyHeightFlags);
  void SetBodyShapeFlags(CharacterBodyShapeFlags bodyShapeFlags);

  // In place of FIELDS: the list stands in the source file, so that it can grow without a change to this header.
  using Base = PropTag;
  void VisitFields(Fields& fields) override;
  static void ListOperations(Operations& all);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;
  void Update() override;

 private:
  void EachField(Fields& fields);

  void OnParentChanged(Ref<PropComponent> prop, Ref<PropParent> oldParent, Ref<PropParent> newParent);
  void TakePose(Ref<PropParent> surface);
  void Sleep(ParentVisualType bed);
  void Stand(Ref<PropParent> surface);
  void Hang(Ref<PropParent> surface);
  void OnMoveStarted(Ref<PropComponent> prop);
  void OnPropClicked(Ref<PropComponent> clicked, Shared<TouchEventData> touch);
  void ApplyDiscoState();
  void OnEditedOnDisk(Text characterId, Shared<SavedProp> savedProp);
  void OnDeletedFromDisk(Text characterId, Shared<SavedProp> savedProp);
  /// Whether somebody holds it who stands in another place, and is shown in the tray with all that he holds.
  bool IsCarriedElsewhere() const;
  /// All that it holds comes to lie in this place, also from the tray.
  void LeaveBelongings();

  Ref<CharacterAnimatorController> _characterAnimatorController;
  Ref<CharacterCatalogEntry> _characterCatalogEntry;
  Ref<CharacterCustomizationComponent> _characterCustomizationComponent;
  Ref<CharacterActionsAndEmojisComponent> _characterActionsAndEmojisComponent;
  Ref<CharacterFaceControllerComponent> _characterFaceControllerComponent;
  Ref<CharacterTalkbackComponent> _characterTalkbackComponent;
  Ref<SynchronizeTransformComponent> _touchColliderSynchronizeTransformComponent;
  // Each moves its hand's surface.
  Ref<SynchronizeTransformComponent> _leftHandObjectHolderSynchronizeTransformComponent;
  Ref<SynchronizeTransformComponent> _rightHandObjectHolderSynchronizeTransformComponent;
  Ref<SynchronizeTransformWithJointComponent> _wardrobeVFXSynchronizeWithJoint;
  Ref<Transform> _defaultMouthTransform;
  Ref<MudMachineVFXHolder> _mudMachineVFXHolder;
  List<Ref<PropParent>> _characterSlotParents;
  Ref<PropParent> _armsSurface;

  std::optional<Vector3> _previousLocalPosition;  // while it is carried or weightless
  bool _firstTime = true;                         // it has never been put on a surface
  Text _characterId;
};

}  // namespace Corvane::World
