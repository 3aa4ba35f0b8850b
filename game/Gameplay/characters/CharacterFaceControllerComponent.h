#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class AudioEventData;
class CharacterBodyHeightOption;
class CharacterEmojiEntry;
class SimpleTransformAnimationPlayer;
class SynchronizeTransformComponent;

/// What plays for one height of body in place of an emoji's usual timeline.
struct CharacterBodyHeightOptionTimelineOverride : Record {
  Ref<CharacterBodyHeightOption> _characterBodyHeightOption;
  Ref<TimelineDirector> _overrideTimelineDirector;

  FIELDS(Record, _characterBodyHeightOption, _overrideTimelineDirector)
};

/// What is seen and heard with an emoji.
struct EmojiEffects : Record {
  Ref<CharacterEmojiEntry> _emojiEntry;
  Ref<TimelineDirector> _timelineDirector;  // may be none
  List<CharacterBodyHeightOptionTimelineOverride> _timelineDirectorOverrides;
  Ref<AudioEventData> _audioEvent;

  FIELDS(Record, _emojiEntry, _timelineDirector, _timelineDirectorOverrides, _audioEvent)
};

/// Shows a character's own features, which blink, or an emoji in their place.
class CharacterFaceControllerComponent : public PropTag {
 public:
  /// With the emoji that shows now, or the catalog's entry for none.
  Event<Ref<CharacterEmojiEntry>> OnEmojiChanged;

  /// None before the first change.
  Ref<CharacterEmojiEntry> GetCurrentEmojiEntry() const { return _currentEmojiEntry; }
  void SetCurrentEmojiEntry(Ref<CharacterEmojiEntry> entry) { _currentEmojiEntry = entry; }
  bool AreEmojisActive() const;

  /// Throws when the emoji isn't drawn for this height of body.
  void EnableEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx);
  void DisableEmoji();

  void EnableBlinking() { _blinkingDisabled = false; }
  /// A blink that has begun ends as usual.
  void DisableBlinking() { _blinkingDisabled = true; }

 protected:
  void Created() override;
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  Ref<CharacterBodyHeightOption> GetBodyHeightOption() const;
  void ShowEmojiSprites();
  void SetFeaturesActive(bool isActive) const;
  /// Of the present emoji; both may be none.
  const EmojiEffects* FindEffects() const;
  Ref<TimelineDirector> FindTimeline() const;

  Ref<Transform> _emojiParent;
  Ref<Transform> _emojiTransformSibling;  // the emoji's object is put just after it
  Ref<SpriteRenderer> _emojiSpriteRenderer;
  Ref<SpriteRenderer> _emojiSecondarySpriteRenderer;
  Ref<Transform> _emojiRendererTransform;
  Ref<SynchronizeTransformComponent> _emojiRendererSynchronizeTransformComponent;
  List<Ref<SceneObject>> _faceRenderers;
  std::vector<EmojiEffects> _emojiEffects;
  Ref<SimpleTransformAnimationPlayer> _blinkAnimation;
  float _minBlinkTime = 1;  // seconds between two blinks
  float _maxBlinkTime = 1;

  Ref<CharacterEmojiEntry> _currentEmojiEntry;
  float _blinkTargetTime = 0;  // seconds left
  bool _blinkingDisabled = false;

  FIELDS(PropTag, _emojiParent, _emojiTransformSibling, _emojiSpriteRenderer, _emojiSecondarySpriteRenderer,
         _emojiRendererTransform, _emojiRendererSynchronizeTransformComponent, _faceRenderers, _emojiEffects,
         _blinkAnimation, _minBlinkTime, _maxBlinkTime)
};

}  // namespace Corvane::World
