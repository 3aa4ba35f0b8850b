// What answers the events of clips. It stands on the animator's object, and ignores an argument of the wrong kind.

#include "engine/animation/Animator.h"
#include "game/Gameplay/characters/animation/AnimationClipTimelines.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

/// The events of a character's clips.
class ICharacterAnimatorControllerDelegate {
 public:
  virtual ~ICharacterAnimatorControllerDelegate() = default;

  /// With a sound.
  virtual void PlayOneShot(Ref<Object> argument) = 0;
  /// With an AnimationClipTimelineEvent.
  virtual void PlayAnimationClipVfx(Ref<Object> argument) = 0;
  /// With an AnimationClipSfxEvent, for which each height of body has its own sound, or none.
  virtual void PlayAnimationClipSfx(Ref<Object> argument) = 0;
  /// Between these two the character moves also where nobody sees it.
  virtual void StartCullingAlwaysAnimate() = 0;
  virtual void StopCullingAlwaysAnimate() = 0;
};

/// Answers the events of a character's clips.
class CharacterAnimationEventHandler : public Component, public ICharacterAnimatorControllerDelegate {
  void PlayOneShot(Ref<Object> argument) override {
    if (const auto sound = argument.As<AudioEventData>()) AudioManager::PlayOneShot(sound, GetTransform());
  }

  void PlayAnimationClipVfx(Ref<Object> argument) override {
    if (const auto event = argument.As<AnimationClipTimelineEvent>()) _animationClipTimelines->TryExecuteEvent(event);
  }

  void PlayAnimationClipSfx(Ref<Object> argument) override {
    const Ref<AnimationClipSfxEvent> event = argument.As<AnimationClipSfxEvent>();
    if (!event || !_characterCustomizationComponent) return;

    const Ref<CharacterBodyHeightOption> body = _characterCustomizationComponent->GetCurrentBodyHeightOption();
    if (Ref<AudioEventData> sound; body && body->TryGetAnimationClipSfxOverride(event, sound)) PlayOneShot(sound);
  }

  void StartCullingAlwaysAnimate() override {
    _oldCullingMode = _animator->GetCullingMode();
    _animator->SetCullingMode(AnimatorCullingMode::AlwaysAnimate);
  }

  void StopCullingAlwaysAnimate() override { _animator->SetCullingMode(_oldCullingMode); }

  Ref<AnimationClipTimelines> _animationClipTimelines;
  Ref<Animator> _animator;
  Ref<CharacterCustomizationComponent> _characterCustomizationComponent;

  AnimatorCullingMode _oldCullingMode = AnimatorCullingMode::AlwaysAnimate;

  FIELDS(Component, _animationClipTimelines, _animator, _characterCustomizationComponent)
};

/// Passes the events of a character's clips on to a receiver on another object.
class CharacterAnimatorControllerEventHandler : public Component, public ICharacterAnimatorControllerDelegate {
  void PlayOneShot(Ref<Object> argument) override { GetDelegate()->PlayOneShot(argument); }
  void PlayAnimationClipVfx(Ref<Object> argument) override { GetDelegate()->PlayAnimationClipVfx(argument); }
  void PlayAnimationClipSfx(Ref<Object> argument) override { GetDelegate()->PlayAnimationClipSfx(argument); }
  void StartCullingAlwaysAnimate() override { GetDelegate()->StartCullingAlwaysAnimate(); }
  void StopCullingAlwaysAnimate() override { GetDelegate()->StopCullingAlwaysAnimate(); }

  Ref<ICharacterAnimatorControllerDelegate> GetDelegate() const {
    return _delegate.As<ICharacterAnimatorControllerDelegate>();
  }

  Ref<Component> _delegate;

  FIELDS(Component, _delegate)
};

REGISTER(CharacterAnimationEventHandler, &CharacterAnimationEventHandler::PlayOneShot,
         &CharacterAnimationEventHandler::PlayAnimationClipVfx, &CharacterAnimationEventHandler::PlayAnimationClipSfx,
         &CharacterAnimationEventHandler::StartCullingAlwaysAnimate,
         &CharacterAnimationEventHandler::StopCullingAlwaysAnimate)
REGISTER(CharacterAnimatorControllerEventHandler, &CharacterAnimatorControllerEventHandler::PlayOneShot,
         &CharacterAnimatorControllerEventHandler::PlayAnimationClipVfx,
         &CharacterAnimatorControllerEventHandler::PlayAnimationClipSfx,
         &CharacterAnimatorControllerEventHandler::StartCullingAlwaysAnimate,
         &CharacterAnimatorControllerEventHandler::StopCullingAlwaysAnimate)

}  // namespace Corvane::World
