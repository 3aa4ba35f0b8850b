// Sounds that content gives to a prop.

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/audio/HeldSound.h"

namespace Corvane::World {

/// An AudioEventHelper that starts only when its condition passes. It holds a handle for its whole life.
class ConditionalAudioEventHelper : public PropTag {
 public:
  // Leaves a sound that is already playing alone, so a repeated call does not restart it. Only
  // when nothing plays does it go on to PlayFromStart, and with that to the condition.
  void Play() {
    if (!_audioObject->IsPlaying()) PlayFromStart();
  }
  // Asks the condition at every call, even while the sound plays; without a condition it starts at
  // once. A refusal does nothing more, so a sound that already plays goes on.
  void PlayFromStart() {
    if (!_condition || _condition->CanInvoke(GetProp(), this, nullptr, nullptr)) _audioObject->Play();
  }
  void Pause() { _audioObject->Pause(); }
  void Resume() { _audioObject->Resume(); }
  void Stop() { _audioObject->Stop(); }

 private:
  void Created() override {
    _audioObject = AudioManager::AcquireInstance(_audioEventData);
    _audioObject->SetAttachTransform(GetTransform());
  }
  void Destroyed() override {
    // The field is emptied before the instance goes back, so a second call would find nothing to
    // release.
    if (_audioObject) AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr));
  }

  Ref<AudioEventData> _audioEventData;
  Shared<InteractionCondition> _condition;

  Shared<AudioObject> _audioObject;

  FIELDS(PropTag, _audioEventData, _condition)
};

/// Sounds while its prop is carried.
class MovableAudioLoopComponent : public Component {
  void Created() override {
    // The two drag events alone drive the sound: it starts when the carrying begins and stops when
    // it ends, with no check in each frame.
    _dragBegan = _movableComponent->OnDragBegan.Add(this, &MovableAudioLoopComponent::Play);
    _dragEnded = _movableComponent->OnDragEnded.Add(this, &MovableAudioLoopComponent::Stop);
  }
  /// A prop may go while it is carried.
  void Destroyed() override { Stop(); }

  void Play() { _audioEvent.Start(_audioEventData, GetTransform()); }
  void Stop() { _audioEvent.Stop(); }

  Ref<MovableComponent> _movableComponent;
  Ref<AudioEventData> _audioEventData;

  HeldSound _audioEvent;
  Connection _dragBegan;
  Connection _dragEnded;

  FIELDS(Component, _movableComponent, _audioEventData)
};

REGISTER(ConditionalAudioEventHelper, &ConditionalAudioEventHelper::Play, &ConditionalAudioEventHelper::PlayFromStart,
         &ConditionalAudioEventHelper::Pause, &ConditionalAudioEventHelper::Resume, &ConditionalAudioEventHelper::Stop)
REGISTER(MovableAudioLoopComponent)

}  // namespace Corvane::World
