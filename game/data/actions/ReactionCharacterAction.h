/*
 * Describes an action in two halves: what the one who acts does and shows, and how the characters
 * around answer, with an action, an emoji or both. The parts are optional, and the Has methods
 * tell which are there, so ask them before using a reference. A duration is stored apart from its
 * part and doesn't tell whether that part is set.
 */
#pragma once

#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

class CharacterEmojiEntry;

/// An action to which the characters nearby react. Times are in seconds.
class ReactionCharacterAction : public CharacterPlacementAction {
 public:
  // Index 0 is a real animation and also the default, so an action without one needs a negative
  // index.
  bool HasAnimationIndex() const { return GetActionAnimationIndex() >= 0; }
  bool HasEmojiAction() const { return _emojiAction != nullptr; }
  bool HasEmojiReaction() const { return _emojiReaction != nullptr; }
  bool HasCharacterReaction() const { return _characterReaction != nullptr; }

  float GetActionAnimationTime() const { return _actionAnimationTime; }
  void SetActionAnimationTime(float value) { _actionAnimationTime = value; }
  Ref<CharacterEmojiEntry> GetEmojiAction() const { return _emojiAction; }
  void SetEmojiAction(Ref<CharacterEmojiEntry> value) { _emojiAction = value; }
  float GetEmojiDuration() const { return _emojiDuration; }
  void SetEmojiDuration(float value) { _emojiDuration = value; }
  float GetInfluenceRadius() const { return _influenceRadius; }
  void SetInfluenceRadius(float value) { _influenceRadius = value; }
  Ref<CharacterPlacementAction> GetCharacterReaction() const { return _characterReaction; }
  void SetCharacterReaction(Ref<CharacterPlacementAction> value) { _characterReaction = value; }
  float GetCharacterReactionActionDuration() const { return _characterReactionActionDuration; }
  void SetCharacterReactionActionDuration(float value) { _characterReactionActionDuration = value; }
  Ref<CharacterEmojiEntry> GetEmojiReaction() const { return _emojiReaction; }
  void SetEmojiReaction(Ref<CharacterEmojiEntry> value) { _emojiReaction = value; }
  float GetEmojiReactionDuration() const { return _emojiReactionDuration; }
  void SetEmojiReactionDuration(float value) { _emojiReactionDuration = value; }

 private:
  // Independent of HasAnimationIndex: with index 2 and time 0 the action has an animation but
  // isn't held up by it.
  float _actionAnimationTime = 0;         // unless it is above 0, the action doesn't wait for its animation
  Ref<CharacterEmojiEntry> _emojiAction;  // of the one who acts
  float _emojiDuration = 0;
  float _influenceRadius = 0;
  // The type also admits another ReactionCharacterAction, which can have a reaction of its own.
  Ref<CharacterPlacementAction> _characterReaction;
  float _characterReactionActionDuration = 0;
  Ref<CharacterEmojiEntry> _emojiReaction;  // of the others
  float _emojiReactionDuration = 0;

  // Lists each field declared above after the base; keep the two in step.
  FIELDS(CharacterPlacementAction, _actionAnimationTime, _emojiAction, _emojiDuration, _influenceRadius,
         _characterReaction, _characterReactionActionDuration, _emojiReaction, _emojiReactionDuration)
};

}  // namespace Corvane::World
