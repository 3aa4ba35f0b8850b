/*
 * Launches fireworks over a map, and lets a held prop swing along with the actions of its holder.
 * A launcher passes its trigger to the tag on the map's prop, which starts an idle timer; when
 * that completes, the next effect is coloured, moved and played through the one timeline. The
 * wavable part stands apart from this: it follows its prop from surface to surface, listens to the
 * character whose hand holds it, and changes the settings of that hand.
 */
#include "engine/core/Clock.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/shell/ui/TimelineDirectorHelper.h"
#include "game/shell/util/SimpleTimer.h"
#include "game/shell/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

/// On a map's prop: sends rockets up, which burst around the middle of the view.
class SceneFireworksComponent : public PropTag {
 public:
  /// Nothing while as many wait for their launch as there are effects.
  void TriggerFirework() {
    // The first idle timer takes the request. Each draws its own delay, so of two quick triggers
    // the later may launch first.
    for (const Shared<SimpleTimer>& timer : _fireworkTimers) {
      if (timer->IsPlaying()) continue;
      return timer->Start(Random::Range(_minMaxFireworkDelay.x, _minMaxFireworkDelay.y), /*loop=*/false);
    }
  }

 protected:
  void OnInit(Shared<SavedProp>) override {
    // Launch steps on before it picks: with three effects and a start at 2, the first to fly is 0.
    _currentFireworkIndex = Random::Below(_particleSystems.Count());
    for (int i = 0; i < _particleSystems.Count(); ++i) {
      const auto timer = MakeShared<SimpleTimer>();
      timer->OnComplete.Add(this, &SceneFireworksComponent::Launch).Keep();
      _fireworkTimers.Add(timer);
    }
  }

  void FixedUpdate() override {
    for (const Shared<SimpleTimer>& timer : _fireworkTimers) timer->Update(Clock::GetDeltaTime());
  }

 private:
  void Launch() {
    _currentFireworkIndex = (_currentFireworkIndex + 1) % _particleSystems.Count();
    const Ref<ParticleSystem> firework = _particleSystems[_currentFireworkIndex];
    const Gradient& colors = _fireworkGradientVariations[Random::Below(_fireworkGradientVariations.Count())];
    // Inactive systems are coloured as well, so a part that is switched on later doesn't show the
    // colours of an earlier launch.
    for (Ref<ParticleSystem> part : firework->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
      part->SetStartColors(colors.Evaluate(0), colors.Evaluate(1));
    }

    const Ref<Transform> place = firework->GetTransform();
    Vector3 position = place->GetPosition();
    // Only x is chosen anew; the effect keeps its height and depth. With the view scrolled to 10
    // and an offset of 3, it goes somewhere between 7 and 13.
    position.x = _cameraDragComponent->GetScrollPositionX() + Random::Range(-_fireworkMaxOffsetX, _fireworkMaxOffsetX);
    place->SetPosition(position);

    // All effects share this timeline, so a launch ends the one that still plays before the track
    // is bound to the next effect.
    _fireworkTimeline->Stop();
    _fireworkTimeline->GetTimelineDirector()->SetTrackBinding("FireworkParticleSystem", firework);
    _fireworkTimeline->PlayFromStart(/*rebuildPlayer=*/true);
  }

  List<Ref<ParticleSystem>> _particleSystems;  // used in turn
  Ref<TimelineDirectorHelper> _fireworkTimeline;
  List<Gradient> _fireworkGradientVariations;  // the colours of a burst lie between the two ends of one
  Ref<CameraDragComponent> _cameraDragComponent;
  Vector2 _minMaxFireworkDelay;   // seconds
  float _fireworkMaxOffsetX = 0;  // from the middle of the view

  int _currentFireworkIndex = 0;
  List<Shared<SimpleTimer>> _fireworkTimers;

  FIELDS(PropTag, _particleSystems, _fireworkTimeline, _fireworkGradientVariations, _cameraDragComponent,
         _minMaxFireworkDelay, _fireworkMaxOffsetX)
};

/// On a launcher, which may stand on any map.
class PropFireworksComponent : public PropTag {
 public:
  void TriggerFirework() {
    // Looked up at each trigger. On a map whose prop lacks the tag, the launcher does nothing.
    const auto fireworks = GetGameplaySession()->GetMap()->GetProp()->GetTag<SceneFireworksComponent>();
    if (fireworks) fireworks->TriggerFirework();
  }

  FIELDS(PropTag)
};

/// A flag or ribbon that swings while whoever holds it waves, and is held still otherwise. The hand that it leaves
/// holds the next thing as ever.
class WavableComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &WavableComponent::OnParentChanged));
  }

 private:
  void OnParentChanged(Ref<PropParent> surface) {
    // The old hand must get its plain settings back while _hand still points to it; after the next
    // line it is out of reach.
    if (_hand) SetCustomHoldSettingsEnabled(false);
    _hand = nullptr;
    _actionSet = {};

    const auto holder = surface ? surface->GetProp()->GetTag<CharacterActionsAndEmojisComponent>() : nullptr;
    // Only the two hands count. On another surface of the same character, _hand stays null and no
    // action is listened to.
    if (!holder || (surface != holder->GetLeftHandSurface() && surface != holder->GetRightHandSurface())) return;
    _hand = surface;
    _actionSet = holder->OnCharacterActionSet.Add(this, [this](Ref<CharacterActionBase> action) {
      // Decided anew with each action, so the first unsupported one after a wave puts the hand
      // back. Picking the prop up changes nothing by itself.
      SetCustomHoldSettingsEnabled(_supportedActions.Contains(action));
    });
  }

  void SetCustomHoldSettingsEnabled(bool enable) {
    // Unlocked only if enabling and the flag come together; disabling locks it whatever the flag
    // says.
    _hand->SetLockChildRotation(!(enable && _shouldUnlockChildRotation));

    // Offset and mode are chosen apart from each other, and either may stay empty. Disabling
    // passes both empty, which leaves no override.
    std::optional<Vector3> offset;
    std::optional<OffsetMode> mode;
    if (enable && _setsCustomChildOffsetPosition) offset = _customChildOffset;
    if (enable && _setsCustomChildOffsetMode) mode = _customChildOffsetMode;
    _hand->RequireComponent<SynchronizeTransformComponent>()->SetOverridePositionOffset(offset, mode);
  }

  List<Ref<CharacterActionBase>> _supportedActions;
  bool _shouldUnlockChildRotation = false;
  bool _setsCustomChildOffsetMode = false;
  bool _setsCustomChildOffsetPosition = false;
  OffsetMode _customChildOffsetMode = OffsetMode::Local;
  Vector3 _customChildOffset;

  Ref<PropParent> _hand;  // none elsewhere
  Connection _actionSet;

  FIELDS(PropTag, _supportedActions, _shouldUnlockChildRotation, _setsCustomChildOffsetMode,
         _setsCustomChildOffsetPosition, _customChildOffsetMode, _customChildOffset)
};

REGISTER(SceneFireworksComponent, &SceneFireworksComponent::TriggerFirework)
REGISTER(PropFireworksComponent, &PropFireworksComponent::TriggerFirework)
REGISTER(WavableComponent)

}  // namespace Corvane::World
