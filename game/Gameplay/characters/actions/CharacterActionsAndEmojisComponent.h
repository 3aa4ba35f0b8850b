#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CharacterActionBase;
class CharacterAnimatorController;
class CharacterEmojiEntry;
class CharacterPlacementAction;
class IActionExecutionHandle;
class IAsyncActionExecutionHandle;
class SynchronizeTransformComponent;
enum class CharacterActionPlacementType : int;

/// Knows what a character can do with what it holds and rests on, runs one action at a time, and shows one emoji.
class CharacterActionsAndEmojisComponent : public PropTag {
 public:
  /// After the action's handle was executed. One that ends, or is replaced before its end, gives way to the none
  /// action.
  Event<Ref<CharacterActionBase>> OnCharacterActionSet;
  /// The tag's own list of what hands and parent offer; and the prop that offers all of it, if one does.
  Event<List<Ref<CharacterPlacementAction>>, Ref<PropComponent>> OnCharacterAvailableActionsChanged;

  // Actions

  Ref<CharacterActionBase> GetCurrentAction() const { return _currentAction; }
  Ref<CharacterActionBase> GetPreviousAction() const { return _previousAction; }
  Shared<IActionExecutionHandle> GetCurrentActionExecutionHandle() const { return _currentActionExecutionHandle; }
  /// A throw, a release or a hop without its prop doesn't start.
  void SetCharacterAction(Ref<CharacterActionBase> characterAction);
  void StopCurrentAction();
  /// Stops the action, and tells again what is offered.
  void RefreshAvailableActions();

  // Emojis

  Ref<CharacterEmojiEntry> GetCurrentEmoji() const { return _currentEmoji; }
  /// Until another is chosen.
  void SetCurrentEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx);
  /// Covers the chosen one, which alone is saved, until EndPassingEmoji.
  void ShowPassingEmoji(Ref<CharacterEmojiEntry> emojiEntry);
  void EndPassingEmoji();

  /// Shows the emoji now; the default action starts before the first frame.
  void SetSavedEmojiAndActionState(Shared<SavedProp> savedProp);

  /// Whose hand the surface is; none for any other, and for none.
  static Ref<CharacterActionsAndEmojisComponent> FindOwnerOfHand(Ref<PropParent> surface);
  Ref<PropParent> GetLeftHandSurface() const { return _leftHandSurface; }
  Ref<PropParent> GetRightHandSurface() const { return _rightHandSurface; }

  // For the portrait on the panel

  const ReadOnlyList<Ref<SceneObject>>& GetObjectsToDisableInUiPreview() const { return _objectsToDisableInUiPreview; }
  Ref<SynchronizeTransformComponent> GetHeadColliderSynchronizeTransformComponent() const {
    return _headColliderSynchronizeTransformComponent;
  }
  Ref<SynchronizeTransformComponent> GetGlassesDropZoneSynchronizeTransformComponent() const {
    return _glassesDropZoneSynchronizeTransformComponent;
  }
  Vector3 GetHeadColliderScaleOffset() const { return _headColliderScaleOffset; }
  Vector3 GetGlassesDropZoneScaleOffset() const { return _glassesDropZoneScaleOffset; }
  Ref<Transform> GetHeadJoint() const { return _headJoint; }
  Vector3 GetHeadJointScaleInUiPreview() const { return _headJointScaleInUiPreview; }

 protected:
  void Created() override;
  void OnInit(Shared<SavedProp> savedProp) override;
  void Started() override;
  void LateUpdate() override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  void WatchHand(Ref<PropParent> hand);
  void CollectPlacementActions();
  Ref<PropComponent> GetPlacedProp(CharacterActionPlacementType placement) const;
  List<Ref<CharacterPlacementAction>> FindValidActions(CharacterActionPlacementType placement) const;

  bool LacksItsProp(Ref<CharacterActionBase> action) const;
  Shared<IActionExecutionHandle> CreateHandle(Ref<CharacterActionBase> action) const;
  void CleanUp(Shared<IAsyncActionExecutionHandle> handle);
  void ShowEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx);
  int GetDefaultActionIdToSave() const;

  Ref<CharacterAnimatorController> _characterAnimatorController;
  Ref<PropParent> _leftHandSurface;
  Ref<PropParent> _rightHandSurface;
  Ref<PropParent> _armsSurface;
  List<Ref<SceneObject>> _objectsToDisableInUiPreview;
  Ref<SynchronizeTransformComponent> _headColliderSynchronizeTransformComponent;
  Ref<SynchronizeTransformComponent> _glassesDropZoneSynchronizeTransformComponent;
  Vector3 _headColliderScaleOffset;
  Vector3 _glassesDropZoneScaleOffset;
  Ref<Transform> _headJoint;
  Vector3 _headJointScaleInUiPreview{1, 1, 1};

  Ref<CharacterEmojiEntry> _currentEmoji;
  Ref<CharacterEmojiEntry> _chosenEmoji;
  Ref<CharacterActionBase> _previousAction;
  Ref<CharacterActionBase> _currentAction;
  Shared<IActionExecutionHandle> _currentActionExecutionHandle;
  Connection _handleCompleted;
  Connection _handleAborted;
  Ref<CharacterActionBase> _noneAction;
  Ref<CharacterActionBase> _savedDefaultAction;
  bool _hasStarted = false;

  Ref<PropComponent> _parentProp;
  List<Ref<CharacterPlacementAction>> _currentValidPlacementActions;
  Ref<PropComponent> _singlePlacementPropWithActions;

  FIELDS(PropTag, _characterAnimatorController, _leftHandSurface, _rightHandSurface, _armsSurface,
         _objectsToDisableInUiPreview, _headColliderSynchronizeTransformComponent,
         _glassesDropZoneSynchronizeTransformComponent, _headColliderScaleOffset, _glassesDropZoneScaleOffset,
         _headJoint, _headJointScaleInUiPreview)
};

}  // namespace Corvane::World
