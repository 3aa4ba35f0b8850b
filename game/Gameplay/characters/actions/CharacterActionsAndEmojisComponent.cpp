#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"

#include "engine/core/Format.h"
#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"
#include "game/Gameplay/characters/actions/CharacterReactionExecutionHandle.h"
#include "game/Gameplay/characters/actions/HopscotchActionExecutionHandle.h"
#include "game/Gameplay/characters/actions/LoopingActionExecutionHandle.h"
#include "game/Gameplay/characters/actions/PropReleaseActionExecutionHandle.h"
#include "game/Gameplay/characters/actions/TerminatingActionExecutionHandle.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/actions/BallLaunchCharacterAction.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/actions/ReactionCharacterAction.h"
#include "game/data/actions/StandaloneCharacterAction.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {
namespace {

/// A place beyond the catalog's end, as a newer version may have saved, is reported and counts as none.
template <class Entry>
Ref<Entry> SavedCatalogEntryAt(const ReadOnlyList<Ref<Entry>>& entries, int index, Ref<Entry> none,
                               const Text& characterId) {
  if (index < 0) return none;
  if (index < entries.Count()) return entries[index];
  CvLog::Report.NotifyException(OutOfRangeError(Format("Character {0} was saved with {1} {2}, which doesn't exist.",
                                                       characterId, TypeOf<Entry>().GetName(), index)));
  return none;
}

}  // namespace

// Life

void CharacterActionsAndEmojisComponent::Created() {
  for (const Ref<PropParent>& hand : {_leftHandSurface, _rightHandSurface, _armsSurface}) WatchHand(hand);
}

void CharacterActionsAndEmojisComponent::OnInit(Shared<SavedProp>) {
  _noneAction = ActionUtils::GetActionCatalog()->GetNoneAction();
  const auto handleParentChanged = [this](Ref<PropParent> surface) {
    _parentProp = surface->GetProp();
    CollectPlacementActions();
    RefreshAvailableActions();
  };
  GetProp()->GetMovableComponent()->OnDragBegan.Add(this, [this] { StopCurrentAction(); }).Keep();
  GetProp()->OnParentChanged.Add(this, handleParentChanged).Keep();
}

void CharacterActionsAndEmojisComponent::Started() {
  _hasStarted = true;
  if (_savedDefaultAction) SetCharacterAction(_savedDefaultAction);
}

void CharacterActionsAndEmojisComponent::LateUpdate() {
  if (const auto handle = _currentActionExecutionHandle.As<IAsyncActionExecutionHandle>()) handle->Update();
}

// What is offered

Ref<CharacterActionsAndEmojisComponent> CharacterActionsAndEmojisComponent::FindOwnerOfHand(Ref<PropParent> surface) {
  const auto owner = surface ? surface->GetProp()->GetTag<CharacterActionsAndEmojisComponent>() : nullptr;
  const bool isHand = owner && (surface == owner->_leftHandSurface || surface == owner->_rightHandSurface);
  return isHand ? owner : nullptr;
}

void CharacterActionsAndEmojisComponent::WatchHand(Ref<PropParent> hand) {
  const auto handleAdded = [this](Ref<PropComponent>) {
    CollectPlacementActions();
    RefreshAvailableActions();
  };
  const auto handleRemoved = [this](Ref<PropComponent> child) {
    CollectPlacementActions();
    // A throw goes on when its own ball leaves the hand: it ends with the flight.
    const auto launch = _currentActionExecutionHandle.As<BallLaunchExecutionHandle>();
    if (!launch || !launch->HasLaunched(child)) StopCurrentAction();
    OnCharacterAvailableActionsChanged.Raise(_currentValidPlacementActions, _singlePlacementPropWithActions);
  };
  hand->OnChildAdded.Add(this, handleAdded).Keep();
  hand->OnChildRemoved.Add(this, handleRemoved).Keep();
}

void CharacterActionsAndEmojisComponent::CollectPlacementActions() {
  using enum CharacterActionPlacementType;
  _currentValidPlacementActions.Clear();
  _singlePlacementPropWithActions = nullptr;
  for (CharacterActionPlacementType placement : {InLeftHand, InRightHand, InArms, InParent}) {
    const List<Ref<CharacterPlacementAction>> actions = FindValidActions(placement);
    if (actions.IsEmpty()) continue;
    _singlePlacementPropWithActions = _currentValidPlacementActions.IsEmpty() ? GetPlacedProp(placement) : nullptr;
    _currentValidPlacementActions.AddRange(actions);
  }
}

Ref<PropComponent> CharacterActionsAndEmojisComponent::GetPlacedProp(CharacterActionPlacementType placement) const {
  // The latest: what comes out of a parcel is there before the parcel has gone.
  const auto findHeld = [](Ref<PropParent> hand) {
    return hand->GetChildren().IsEmpty() ? Ref<PropComponent>() : hand->GetChildren().Last();
  };
  switch (placement) {
    case CharacterActionPlacementType::InLeftHand:
      return findHeld(_leftHandSurface);
    case CharacterActionPlacementType::InRightHand:
      return findHeld(_rightHandSurface);
    case CharacterActionPlacementType::InArms:
      return findHeld(_armsSurface);
    case CharacterActionPlacementType::InParent:
      return _parentProp;
  }
  throw OutOfRangeError("placementType");
}

List<Ref<CharacterPlacementAction>> CharacterActionsAndEmojisComponent::FindValidActions(
    CharacterActionPlacementType placement) const {
  List<Ref<CharacterPlacementAction>> valid;
  const Ref<PropComponent> holder = GetPlacedProp(placement);
  const Ref<PropCatalogEntry> entry = holder ? holder->GetPropCatalogEntry() : nullptr;
  if (!entry || !entry->GetPropCharacterActionsConfig()) return valid;

  for (Ref<CharacterPlacementAction> action : entry->GetPropCharacterActionsConfig()->GetActionOptions()) {
    if (ActionUtils::GetIsPlacementActionValid(action, GetProp(), holder, placement)) valid.Add(action);
  }
  return valid;
}

void CharacterActionsAndEmojisComponent::RefreshAvailableActions() {
  StopCurrentAction();
  OnCharacterAvailableActionsChanged.Raise(_currentValidPlacementActions, _singlePlacementPropWithActions);
}

// Running an action

void CharacterActionsAndEmojisComponent::StopCurrentAction() { SetCharacterAction(_noneAction); }

void CharacterActionsAndEmojisComponent::SetCharacterAction(Ref<CharacterActionBase> characterAction) {
  if (characterAction == _currentAction && !characterAction->CanInterruptSelf()) return;
  if (LacksItsProp(characterAction)) return;

  // Its clean-up comes back here with the none action.
  if (const auto running = _currentActionExecutionHandle.As<IAsyncActionExecutionHandle>()) running->Abort();
  CvLog::Report.LeaveBreadcrumb(Format("{0} - Starting Action: {1} - Current Action: {2}", GetProp()->GetId(),
                                       characterAction->GetId(), _currentAction ? _currentAction->GetId() : Text("")));

  const Shared<IActionExecutionHandle> handle = CreateHandle(characterAction);
  _handleCompleted.Disconnect();
  _handleAborted.Disconnect();
  if (const auto ending = handle.As<IAsyncActionExecutionHandle>()) {
    _handleCompleted = ending->OnComplete.Add(this, &CharacterActionsAndEmojisComponent::CleanUp);
    _handleAborted = ending->OnAbort.Add(this, &CharacterActionsAndEmojisComponent::CleanUp);
  }
  _previousAction = std::exchange(_currentAction, characterAction);
  _currentActionExecutionHandle = handle;
  handle->Execute();
  OnCharacterActionSet.Raise(characterAction);
}

bool CharacterActionsAndEmojisComponent::LacksItsProp(Ref<CharacterActionBase> action) const {
  if (!action.As<BallLaunchCharacterAction>() && !action.As<PropReleaseCharacterAction>() &&
      !action.As<HopscotchCharacterAction>()) {
    return false;
  }
  const Ref<CharacterPlacementAction> placed = action.As<CharacterPlacementAction>();
  const bool isHop = action.As<HopscotchCharacterAction>() != nullptr;
  return !FindValidActions(isHop ? CharacterActionPlacementType::InParent : placed->GetPlacementType())
              .Contains(placed);
}

Shared<IActionExecutionHandle> CharacterActionsAndEmojisComponent::CreateHandle(Ref<CharacterActionBase> action) const {
  const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent();
  const auto looping = action.As<LoopingCharacterPlacementAction>();
  if ((looping && !looping->HasExitTime()) || action.As<LoopingStandaloneCharacterAction>()) {
    return MakeShared<LoopingActionExecutionHandle>(_characterAnimatorController, action->GetActionAnimationIndex());
  }
  if (const auto hop = action.As<HopscotchCharacterAction>()) {
    return MakeShared<HopscotchActionExecutionHandle>(_parentProp, character, hop);
  }
  if (const auto launch = action.As<BallLaunchCharacterAction>()) {
    return MakeShared<BallLaunchExecutionHandle>(launch, character, GetPlacedProp(launch->GetPlacementType()));
  }
  if (const auto reaction = action.As<ReactionCharacterAction>()) {
    return MakeShared<CharacterReactionExecutionHandle>(reaction, character);
  }
  if (const auto release = action.As<PropReleaseCharacterAction>()) {
    return MakeShared<PropReleaseActionExecutionHandle>(release, character, GetPlacedProp(release->GetPlacementType()));
  }
  if (const auto broadcast = action.As<MessageBroadcasterCharacterAction>()) {
    return MakeShared<MessageBroadcasterActionExecutionHandle>(character, broadcast);
  }
  if (looping || action.As<StandaloneCharacterAction>()) {
    return MakeShared<TerminatingActionExecutionHandle>(character, action);
  }
  throw OutOfRangeError("characterAction");
}

void CharacterActionsAndEmojisComponent::CleanUp(Shared<IAsyncActionExecutionHandle>) {
  _handleCompleted.Disconnect();
  _handleAborted.Disconnect();
  _currentActionExecutionHandle = nullptr;
  StopCurrentAction();
}

// Emojis

void CharacterActionsAndEmojisComponent::SetCurrentEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx) {
  _chosenEmoji = emojiEntry;
  ShowEmoji(emojiEntry, playSfx);
}

void CharacterActionsAndEmojisComponent::ShowPassingEmoji(Ref<CharacterEmojiEntry> emojiEntry) {
  ShowEmoji(emojiEntry, true);
}

void CharacterActionsAndEmojisComponent::EndPassingEmoji() {
  ShowEmoji(_chosenEmoji ? _chosenEmoji : ActionUtils::GetEmojiCatalog()->_noneEmoji, false);
}

void CharacterActionsAndEmojisComponent::ShowEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx) {
  _currentEmoji = emojiEntry;
  const auto face = GetProp()->GetCharacterPropComponent()->GetCharacterFaceControllerComponent();
  if (emojiEntry == ActionUtils::GetEmojiCatalog()->_noneEmoji) {
    face->DisableEmoji();
  } else {
    face->EnableEmoji(emojiEntry, playSfx);
  }
}

// Saving

void CharacterActionsAndEmojisComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->EmojiId = _chosenEmoji ? ActionUtils::GetEmojiCatalog()->GetEntries().IndexOf(_chosenEmoji) : -1;
  savedProp->DefaultActionId = GetDefaultActionIdToSave();
}

int CharacterActionsAndEmojisComponent::GetDefaultActionIdToSave() const {
  if (!_savedDefaultAction) return -1;
  // One that has had no frame yet is still about to begin its default action.
  const Ref<CharacterActionBase> action = _hasStarted ? _currentAction : _savedDefaultAction;
  if (action != _savedDefaultAction && !LevelEditorHelper::IsActive()) return -1;
  return ActionUtils::GetActionCatalog()->GetEntries().IndexOf(action);
}

void CharacterActionsAndEmojisComponent::SetSavedEmojiAndActionState(Shared<SavedProp> savedProp) {
  const Ref<CharacterEmojiCatalog> emojis = ActionUtils::GetEmojiCatalog();
  const Text id = GetProp()->GetId();
  SetCurrentEmoji(SavedCatalogEntryAt(emojis->GetEntries(), savedProp->EmojiId, emojis->_noneEmoji, id), false);
  _savedDefaultAction =
      SavedCatalogEntryAt(ActionUtils::GetActionCatalog()->GetEntries(), savedProp->DefaultActionId, _noneAction, id);
}

REGISTER(CharacterActionsAndEmojisComponent, &CharacterActionsAndEmojisComponent::SetCharacterAction,
         &CharacterActionsAndEmojisComponent::StopCurrentAction)

}  // namespace Corvane::World
