// The tags by which a character, what it holds and what it rests on answer its actions.

#include <algorithm>
#include <unordered_map>

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterPlacementAction.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

/// What happens when one action starts, and when it is left. The argument is the tag's own prop.
struct ActionReactionSet : Record {
  Ref<CharacterActionBase> _action;
  AuthoredEvent<Ref<PropComponent>> _propReaction;
  AuthoredEvent<Ref<PropComponent>> _actionExitReaction;

  FIELDS(Record, _action, _propReaction, _actionExitReaction)
};

/// Base of the tags that follow the actions of one character. Of the sets for one action only the first counts.
class ActionReactionsBase : public PropTag {
 protected:
  ActionReactionsBase() = default;

  /// In place of the one before; none stops.
  void Follow(Ref<CharacterActionsAndEmojisComponent> character) {
    _character = character;
    _actionSet = character ? character->OnCharacterActionSet.Add(this, &ActionReactionsBase::React) : Connection();
  }
  Ref<CharacterActionsAndEmojisComponent> GetFollowed() const { return _character; }
  virtual bool Counts(Ref<CharacterActionBase>) const { return true; }

  void OnDespawn() override { Follow(nullptr); }

 private:
  void React(Ref<CharacterActionBase> action) {
    const Ref<CharacterActionBase> previous = _character->GetPreviousAction();
    if (previous && previous != action) Raise(previous, &ActionReactionSet::_actionExitReaction);
    Raise(action, &ActionReactionSet::_propReaction);
  }

  void Raise(Ref<CharacterActionBase> action, AuthoredEvent<Ref<PropComponent>> ActionReactionSet::*reaction) {
    const auto set = std::ranges::find(_reactionsOnActionTrigger, action, &ActionReactionSet::_action);
    if (set != _reactionsOnActionTrigger.end() && Counts(action)) ((*set).*reaction).Raise(GetProp());
  }

  std::vector<ActionReactionSet> _reactionsOnActionTrigger;

  Ref<CharacterActionsAndEmojisComponent> _character;
  Connection _actionSet;

  FIELDS(PropTag, _reactionsOnActionTrigger)
};

/// On a character: answers its own actions.
class CharacterActionReactionComponent : public ActionReactionsBase {
  void OnInit(Shared<SavedProp>) override {
    Follow(GetProp()->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent());
  }

  FIELDS(ActionReactionsBase)
};

/// On a thing: answers what whoever holds it does with that hand.
class CharacterChildActionReactionComponent : public ActionReactionsBase {
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &CharacterChildActionReactionComponent::HandleParentChanged));
  }

  void HandleParentChanged(Ref<PropParent> surface) {
    Ref<CharacterPropComponent> character;
    Ref<CharacterActionsAndEmojisComponent> holder;
    ActionUtils::TryGetCharacterAndActionEmojiController(surface->GetProp(), character, holder);
    if (holder == GetFollowed()) return;

    Follow(holder);
    if (!holder) return;
    using enum CharacterActionPlacementType;
    _currentPlacementType = surface == holder->GetLeftHandSurface() ? InLeftHand : InRightHand;
  }

  bool Counts(Ref<CharacterActionBase> action) const override {
    const Ref<CharacterPlacementAction> placed = action.As<CharacterPlacementAction>();
    return placed && placed->GetPlacementType() == _currentPlacementType;
  }

  CharacterActionPlacementType _currentPlacementType = CharacterActionPlacementType::InLeftHand;

  FIELDS(ActionReactionsBase)
};

struct ActionTimelinePair : Record {
  Ref<CharacterPlacementAction> _characterAction;
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Record, _characterAction, _timelineDirector)
};

/// On furniture: plays a timeline for the action that a character on one of its surfaces began last.
class ParentCharacterActionTimelines : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    _targetPropParent->OnChildAdded.Add(this, &ParentCharacterActionTimelines::HandleChildAdded).Keep();
    _targetPropParent->OnChildRemoved.Add(this, &ParentCharacterActionTimelines::HandleChildRemoved).Keep();
  }

  void HandleChildAdded(Ref<PropComponent> child) {
    Ref<CharacterPropComponent> character;
    Ref<CharacterActionsAndEmojisComponent> actions;
    if (!ActionUtils::TryGetCharacterAndActionEmojiController(child, character, actions)) return;
    _actionSet[child] = actions->OnCharacterActionSet.Add(this, &ParentCharacterActionTimelines::HandleActionSet);
  }

  void HandleChildRemoved(Ref<PropComponent> child) {
    if (_actionSet.erase(child)) StopTimeline();
  }

  void HandleActionSet(Ref<CharacterActionBase> action) {
    if (_currentActionTimelinePair && _currentActionTimelinePair->_characterAction == action) return;

    StopTimeline();
    for (const Shared<ActionTimelinePair>& pair : _actionTimelinePairs) {
      if (pair->_characterAction != action) continue;
      _currentActionTimelinePair = pair;
      return pair->_timelineDirector->PlayFromStart();
    }
  }

  void StopTimeline() {
    const Shared<ActionTimelinePair> pair = std::exchange(_currentActionTimelinePair, nullptr);
    if (!pair) return;
    const Shared<ITimelineDirector> player = pair->_timelineDirector->GetPlayer();
    if (player->GetState() != GraphPlaybackState::Stopped) player->Stop();
  }

  Ref<PropParent> _targetPropParent;
  List<Shared<ActionTimelinePair>> _actionTimelinePairs;

  Shared<ActionTimelinePair> _currentActionTimelinePair;
  std::unordered_map<Ref<PropComponent>, Connection> _actionSet;  // of each character on the surface

  FIELDS(PropTag, _targetPropParent, _actionTimelinePairs)
};

REGISTER(ActionReactionSet)
REGISTER(ActionReactionsBase)
REGISTER(CharacterActionReactionComponent)
REGISTER(CharacterChildActionReactionComponent)
REGISTER(ActionTimelinePair)
REGISTER(ParentCharacterActionTimelines)

}  // namespace Corvane::World
