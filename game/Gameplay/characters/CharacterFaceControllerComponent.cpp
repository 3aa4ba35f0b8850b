/*
 * Swaps the parts of a character's face for an emoji's sprites and back, with a timeline and a
 * sound, and plays a blink at random intervals. The present emoji entry is the shared state:
 * effects and timelines are looked up by it, so the old timeline has to be stopped before the
 * entry changes. The body's height decides which sprites are shown and can replace the timeline.
 * Listeners hear of a change once the sprites and the face have been switched.
 */
#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/tweens/SimpleTransformAnimation.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void CharacterFaceControllerComponent::Created() {
  _emojiRendererTransform->SetParent(_emojiParent);
  _emojiRendererTransform->SetLocalPosition(Vector3(0));
  // The index counts among the new parent's children, so the parent has to be set first.
  _emojiRendererTransform->SetSiblingIndex(_emojiTransformSibling->GetSiblingIndex() + 1);
}

void CharacterFaceControllerComponent::OnInit(Shared<SavedProp>) {
  _emojiSpriteRenderer->SetEnabled(false);
  // A random first wait lets characters that appear together blink at different times. With both
  // limits at 1 it is a steady second.
  _blinkTargetTime = Random::Range(_minBlinkTime, _maxBlinkTime);
}

void CharacterFaceControllerComponent::Update() {
  // The countdown stands still during a blink, so the next wait in effect begins at its end. While
  // blinking is disabled, here or by the animator below, it also pauses and later goes on from
  // where it was.
  if (!GetProp() || _blinkingDisabled || _blinkAnimation->IsPlaying()) return;
  if (GetProp()->GetCharacterPropComponent()->GetCharacterAnimatorController()->GetBlinkingDisabled()) return;

  _blinkTargetTime -= Clock::GetDeltaTime();
  if (_blinkTargetTime > 0) return;
  _blinkAnimation->Play();
  _blinkTargetTime = Random::Range(_minBlinkTime, _maxBlinkTime);
}

bool CharacterFaceControllerComponent::AreEmojisActive() const { return _emojiSpriteRenderer->IsEnabled(); }

void CharacterFaceControllerComponent::EnableEmoji(Ref<CharacterEmojiEntry> emojiEntry, bool playSfx) {
  if (const Ref<TimelineDirector> last = FindTimeline()) last->Stop();
  _currentEmojiEntry = emojiEntry;
  // Comes before the features are hidden: if it throws, the face's own parts are still as they
  // were.
  ShowEmojiSprites();
  SetFeaturesActive(false);

  if (const Ref<TimelineDirector> timeline = FindTimeline()) timeline->PlayFromStart();
  // An emoji without an entry in the effects is shown all the same, only without timeline and
  // sound.
  if (playSfx && FindEffects()) AudioManager::PlayOneShot(FindEffects()->_audioEvent, _emojiParent);
  OnEmojiChanged.Raise(emojiEntry);
}

void CharacterFaceControllerComponent::DisableEmoji() {
  if (const Ref<TimelineDirector> last = FindTimeline()) last->Stop();
  _currentEmojiEntry = CatalogIndex::Instance()->GetCharacterEmojiCatalog()->_noneEmoji;
  _emojiSpriteRenderer->SetEnabled(false);
  _emojiSecondarySpriteRenderer->SetEnabled(false);
  SetFeaturesActive(true);
  OnEmojiChanged.Raise(_currentEmojiEntry);
}

Ref<CharacterBodyHeightOption> CharacterFaceControllerComponent::GetBodyHeightOption() const {
  return GetProp()->GetCharacterCustomizationComponent()->GetCurrentBodyHeightOption();
}

void CharacterFaceControllerComponent::ShowEmojiSprites() {
  constexpr float beforeTheFace = -0.4f;
  const auto look = _currentEmojiEntry->GetCharacterBodyHeightEmojiOption(GetBodyHeightOption());
  const Shared<AssetLoader> loader = GetGameplaySession()->GetAssetLoader();

  _emojiSpriteRenderer->SetSprite(loader->Load<Sprite>(look->_emojiSpriteReference));
  _emojiSpriteRenderer->SetEnabled(true);
  _emojiRendererSynchronizeTransformComponent->SetPositionOffset(
      Vector3(Vector2(look->_emojiSpriteOffset), beforeTheFace));

  if (look->_useSecondarySprite) {
    _emojiSecondarySpriteRenderer->SetSprite(loader->Load<Sprite>(look->_emojiSecondarySpriteReference));
    _emojiSecondarySpriteRenderer->SetSharedMaterial(
        loader->Load<Material>(look->_emojiSecondarySpriteMaterialReference));
  }
  // Set in both cases, to hide a second sprite that the previous emoji may have left on.
  _emojiSecondarySpriteRenderer->SetEnabled(look->_useSecondarySprite);
}

void CharacterFaceControllerComponent::SetFeaturesActive(bool isActive) const {
  for (Ref<SceneObject> feature : _faceRenderers) feature->SetActive(isActive);
}

const EmojiEffects* CharacterFaceControllerComponent::FindEffects() const {
  const auto found = std::ranges::find(_emojiEffects, _currentEmojiEntry, &EmojiEffects::_emojiEntry);
  // The pointer leads into the list itself, so it holds only as long as the list isn't changed. Of
  // two entries for one emoji the first counts.
  return found == _emojiEffects.end() ? nullptr : &*found;
}

Ref<TimelineDirector> CharacterFaceControllerComponent::FindTimeline() const {
  const EmojiEffects* effects = FindEffects();
  if (!effects) return nullptr;
  for (const CharacterBodyHeightOptionTimelineOverride& entry : effects->_timelineDirectorOverrides) {
    // A matching override wins even if its own timeline is none: then nothing plays, and the usual
    // timeline isn't fallen back on.
    if (entry._characterBodyHeightOption == GetBodyHeightOption()) return entry._overrideTimelineDirector;
  }
  return effects->_timelineDirector;
}

REGISTER(CharacterBodyHeightOptionTimelineOverride)
REGISTER(EmojiEffects)
REGISTER(CharacterFaceControllerComponent, &CharacterFaceControllerComponent::EnableBlinking,
         &CharacterFaceControllerComponent::DisableBlinking)

}  // namespace Corvane::World
