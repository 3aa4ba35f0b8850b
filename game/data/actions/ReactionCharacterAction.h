#pragma once

#include "game/data/actions/CharacterPlacementAction.h"

namespace Corvane::World {

class CharacterEmojiEntry;

/// An action to which the characters nearby react. Times are in seconds.
class ReactionCharacterAction : public CharacterPlacementAction {
 public:
  bool HasAnimationIndex() const { return GetActionAnimationIndex() >= 0; }
  bool HasEmojiAction() const { return _emojiAction != nullptr; }
  bool HasEmojiReaction() const { return _emojiReaction != nullptr; }
  bool HasCharacterReaction() const { return _characterReaction != nullptr; }

  float GetActionAnimationTime() const { return _actionAnimationTime; }
  Ref<CharacterEmojiEntry> GetEmojiAction() const { return _emojiAction; }
  float GetEmojiDuration() const { return _emojiDuration; }
  float GetInfluenceRadius() const { return _influenceRadius; }
  Ref<CharacterPlacementAction> GetCharacterReaction() const { return _characterReaction; }
  float GetCharacterReactionActionDuration() const { return _characterReactionActionDuration; }
  Ref<CharacterEmojiEntry> GetEmojiReaction() const { return _emojiReaction; }
  float GetEmojiReactionDuration() const { return _emojiReactionDuration; }

 private:
  float _actionAnimationTime = 0;         // unless it is above 0, the action doesn't wait for its animation
  Ref<CharacterEmojiEntry> _emojiAction;  // of the one who acts
  float _emojiDuration = 0;
  float _influenceRadius = 0;
  Ref<CharacterPlacementAction> _characterReaction;
  float _characterReactionActionDuration = 0;
  Ref<CharacterEmojiEntry> _emojiReaction;  // of the others
  float _emojiReactionDuration = 0;

  FIELDS(CharacterPlacementAction, _actionAnimationTime, _emojiAction, _emojiDuration, _influenceRadius,
         _characterReaction, _characterReactionActionDuration, _emojiReaction, _emojiReactionDuration)
};

}  // namespace Corvane::World
