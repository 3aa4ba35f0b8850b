#include "game/Gameplay/characters/actions/CharacterReactionExecutionHandle.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/actions/ReactionCharacterAction.h"

namespace Corvane::World {

CharacterReactionExecutionHandle::CharacterReactionExecutionHandle(Ref<ReactionCharacterAction> reactionCharacterAction,
                                                                   Ref<CharacterPropComponent> executingCharacter)
    : _action(reactionCharacterAction), _executingCharacter(executingCharacter) {
  if (!_action->HasAnimationIndex()) return;

  _stateExit = ActionUtils::RequireStateHelper(executingCharacter, *this, _action)->WhenLeft(this, [this] {
    _stateExit.Disconnect();
    StopAction();
  });
}

void CharacterReactionExecutionHandle::Execute() {
  if (_action->HasAnimationIndex()) {
    _waitsForAction = _action->GetActionAnimationTime() > 0;
    _executingCharacter->GetCharacterAnimatorController()->SetActionIndex(_action->GetActionAnimationIndex());
  }
  if (_action->HasEmojiAction()) {
    _waitsForEmoji = _action->GetEmojiDuration() > 0;
    Show(_executingCharacter->GetCharacterActionsAndEmojisComponent(), _action->GetEmojiAction(),
         _action->GetEmojiDuration());
  }

  FindAffectedCharacters();
  if (_action->HasCharacterReaction()) {
    _waitsForReactionAction = _action->GetCharacterReactionActionDuration() > 0;
    for (auto other : _affectedCharacters) other->SetCharacterAction(_action->GetCharacterReaction());
  }
  if (_action->HasEmojiReaction()) {
    _waitsForReactionEmoji = _action->GetEmojiReactionDuration() > 0;
    for (auto other : _affectedCharacters) {
      Show(other, _action->GetEmojiReaction(), _action->GetEmojiReactionDuration());
    }
  }
}

void CharacterReactionExecutionHandle::FindAffectedCharacters() {
  _affectedCharacters.Clear();
  const Vector3 centre = _executingCharacter->GetTransform()->GetPosition();
  for (Ref<CharacterPropComponent> other : _executingCharacter->GetGameplaySession()->GetLoadedCharacters()) {
    if (other == _executingCharacter || !other->IsActiveAndEnabled()) continue;
    if (glm::distance(other->GetTransform()->GetPosition(), centre) > _action->GetInfluenceRadius()) continue;
    _affectedCharacters.Add(other->GetCharacterActionsAndEmojisComponent());
  }
}

void CharacterReactionExecutionHandle::Update() {
  _elapsedTime += Clock::GetDeltaTime();
  if (EndsNow(_waitsForAction, _action->GetActionAnimationTime())) StopAction();
  if (EndsNow(_waitsForEmoji, _action->GetEmojiDuration())) StopEmoji();
  if (EndsNow(_waitsForReactionEmoji, _action->GetEmojiReactionDuration())) StopReactionEmojis();
  if (EndsNow(_waitsForReactionAction, _action->GetCharacterReactionActionDuration())) StopReactionActions();
  if (_waitsForAction || _waitsForEmoji || _waitsForReactionEmoji || _waitsForReactionAction) return;

  _stateExit.Disconnect();
  OnComplete.Raise(this);
}

bool CharacterReactionExecutionHandle::EndsNow(bool& isWaiting, float duration) const {
  return _elapsedTime >= duration && std::exchange(isWaiting, false);
}

void CharacterReactionExecutionHandle::Abort() {
  _stateExit.Disconnect();
  StopAction();
  StopEmoji();
  if (_action->HasCharacterReaction()) StopReactionActions();
  StopReactionEmojis();
  OnAbort.Raise(this);
}

void CharacterReactionExecutionHandle::StopAction() {
  const Ref<CharacterAnimatorController> animator = _executingCharacter->GetCharacterAnimatorController();
  if (animator->GetActionIndex() == _action->GetActionAnimationIndex()) animator->SetActionIndex(-1);
}

void CharacterReactionExecutionHandle::StopEmoji() {
  TakeBack(_executingCharacter->GetCharacterActionsAndEmojisComponent(), _action->GetEmojiAction(),
           _action->GetEmojiDuration());
}

void CharacterReactionExecutionHandle::StopReactionActions() {
  for (auto other : _affectedCharacters) {
    if (other && other->GetCurrentAction() == _action->GetCharacterReaction()) other->StopCurrentAction();
  }
}

void CharacterReactionExecutionHandle::StopReactionEmojis() {
  for (auto other : _affectedCharacters) {
    TakeBack(other, _action->GetEmojiReaction(), _action->GetEmojiReactionDuration());
  }
}

void CharacterReactionExecutionHandle::Show(Ref<CharacterActionsAndEmojisComponent> character,
                                            Ref<CharacterEmojiEntry> emoji, float duration) {
  duration > 0 ? character->ShowPassingEmoji(emoji) : character->SetCurrentEmoji(emoji, true);
}

void CharacterReactionExecutionHandle::TakeBack(Ref<CharacterActionsAndEmojisComponent> character,
                                                Ref<CharacterEmojiEntry> emoji, float duration) {
  if (!character || !emoji || character->GetCurrentEmoji() != emoji) return;
  duration > 0 ? character->EndPassingEmoji()
               : character->SetCurrentEmoji(ActionUtils::GetEmojiCatalog()->_noneEmoji, true);
}

/// Marks a state that any of these actions plays.
class CharacterReactionExecutionIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(const IAsyncActionExecutionHandle& identifier) const override {
    const auto* handle = dynamic_cast<const CharacterReactionExecutionHandle*>(&identifier);
    return handle && _boundActions.Contains(handle->GetReactionCharacterAction());
  }

  List<Ref<ReactionCharacterAction>> _boundActions;

  FIELDS(IStateHelperBehaviourIdentifier, _boundActions)
};

REGISTER(CharacterReactionExecutionIdentifier)

}  // namespace Corvane::World
