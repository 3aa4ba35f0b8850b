#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"

namespace Corvane::World {

class CharacterActionsAndEmojisComponent;
class CharacterEmojiEntry;
class CharacterPropComponent;
class ReactionCharacterAction;

/// Makes a character act and show a feeling, and those near it answer. Each of the four is taken back when its time is
/// over, unless something else has replaced it; one without a time stays.
class CharacterReactionExecutionHandle : public IAsyncActionExecutionHandle {
 public:
  CharacterReactionExecutionHandle(Ref<ReactionCharacterAction> reactionCharacterAction,
                                   Ref<CharacterPropComponent> executingCharacter);

  Ref<ReactionCharacterAction> GetReactionCharacterAction() const { return _action; }

  void Execute() override;
  void Abort() override;
  void Update() override;

 private:
  void FindAffectedCharacters();
  /// Ends the wait if it is on and so many seconds have passed.
  bool EndsNow(bool& isWaiting, float duration) const;

  void StopAction();
  void StopEmoji();
  void StopReactionActions();
  void StopReactionEmojis();
  // One with a duration passes.
  static void Show(Ref<CharacterActionsAndEmojisComponent> character, Ref<CharacterEmojiEntry> emoji, float duration);
  static void TakeBack(Ref<CharacterActionsAndEmojisComponent> character, Ref<CharacterEmojiEntry> emoji,
                       float duration);

  Ref<ReactionCharacterAction> _action;
  Ref<CharacterPropComponent> _executingCharacter;
  List<Ref<CharacterActionsAndEmojisComponent>> _affectedCharacters;
  Connection _stateExit;
  float _elapsedTime = 0;
  bool _waitsForAction = false;
  bool _waitsForEmoji = false;
  bool _waitsForReactionEmoji = false;
  bool _waitsForReactionAction = false;
};

}  // namespace Corvane::World
