/*
 * Two kinds of pad built on Touchable: one plays a sound once for a press, the other switches a
 * loop. Both act in Pressed and then animate in Update, where Touchable::Update must run too,
 * since it finds and follows the finger. The loop pad keeps no flag: its mark's being active is
 * the state.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioEventHelper.h"
#include "game/media/audio/AudioManager.h"
#include "samples/components/Touchable.h"

namespace Corvane::Showroom {

/// Plays a sound as soon as a finger comes down; its picture wobbles and a note flies up.
class SoundPad : public Touchable {
 protected:
  void Pressed(Vector2) override {
    World::AudioManager::PlayOneShot(_sound, GetTransform());
    _wobbleLeft = 1;
  }

  void Update() override {
    Touchable::Update();
    // The update that reaches 0 still runs to the end, which sets the picture straight and hides
    // the note; only later ones stop here.
    if (_wobbleLeft == 0) return;

    constexpr float Seconds = 0.7f;
    _wobbleLeft = MoveTowards(_wobbleLeft, 0, Clock::GetDeltaTime() / Seconds);
    // Three full swings that die down, beginning and ending level.
    _picture->SetLocalRotation(FromEuler({0, 0, _swing * _wobbleLeft * std::sin(6 * Pi * _wobbleLeft)}));

    // Fast at first, then slower: with 0.5 of the wobble left, the note has flown 0.75 of its way.
    const float flown = 1 - _wobbleLeft * _wobbleLeft;
    _note->GetOwner()->SetActive(_wobbleLeft > 0);
    _note->GetTransform()->SetLocalPosition({0.3f + 0.4f * flown, 0.3f + 0.8f * flown, 0});
    _note->GetTransform()->SetLocalScale(Vector3(0.3f + 0.4f * flown));
    // Opaque until a third of the time is left, then fading out.
    _note->SetColor({1, 1, 1, Clamp01(3 * _wobbleLeft)});
  }

 private:
  Ref<World::AudioEventData> _sound;
  Ref<Transform> _picture;
  Ref<SpriteRenderer> _note;
  float _swing = 14;  // degrees

  float _wobbleLeft = 0;  // from 1 at the press to 0

  FIELDS(Touchable, _sound, _picture, _note, _swing)
};

/// Switches the looping sound of its object on and off; its picture sways while it is on.
class LoopPad : public Touchable {
 protected:
  void Pressed(Vector2) override {
    // Read before the loop below, which switches this pad off as well: asked afterwards, IsOn
    // would be false and a second press would start the sound again instead of stopping it.
    const bool isOn = !IsOn();
    if (_playsAlone) {
      for (Ref<LoopPad> pad : GetTransform()->GetParent()->GetComponentsInChildren<LoopPad>()) pad->SetIsOn(false);
    }
    SetIsOn(isOn);
  }

  void Update() override {
    Touchable::Update();
    constexpr float SwaysPerSecond = 0.9f;
    _sway = MoveTowards(_sway, IsOn() ? 1 : 0, 3 * Clock::GetDeltaTime());
    // The phase hangs on the clock alone, so pads sway in step whenever they were switched on.
    const double phase = 2 * Pi * SwaysPerSecond * Clock::GetTime();
    const float angle = _swing * _sway * static_cast<float>(std::sin(phase));
    _picture->SetLocalRotation(FromEuler({0, 0, angle}));
  }

 private:
  bool IsOn() const { return _mark->IsActive(); }

  void SetIsOn(bool isOn) {
    _mark->SetActive(isOn);
    const Ref<World::AudioEventHelper> sound = RequireComponent<World::AudioEventHelper>();
    isOn ? sound->PlayFromStart() : sound->Stop();
  }

  Ref<Transform> _picture;
  Ref<SceneObject> _mark;
  float _swing = 8;          // degrees
  bool _playsAlone = false;  // among its siblings

  float _sway = 0;

  FIELDS(Touchable, _picture, _mark, _swing, _playsAlone)
};

REGISTER(SoundPad)
REGISTER(LoopPad)

}  // namespace Corvane::Showroom
