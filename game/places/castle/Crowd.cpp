/*
 * Makes the spectators of a stadium react, either one block of seats at once or as a wave across
 * all blocks. In both components a reaction is an action index that is set on an animator and put
 * back to 0 shortly afterwards, so that it starts the animation without asking for it again. The
 * animators still to be put back are kept in a list, and Update works through it. Both components
 * are enabled only while they have something to do and switch themselves off when done.
 */
#include "engine/core/Clock.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/rides/Riders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

/// Rows of seats, whose spectators react together. Each reaction plays to its end by itself, once it has begun.
class SoccerStadiumBleachersComponent : public PropTag {
 public:
  void Cheer() { SetActionIndexOnChildCharacters(_cheerAnimationActionIndex); }
  void ReactDisappointed() { SetActionIndexOnChildCharacters(_disappointedAnimationActionIndex); }

 protected:
  void OnInit(Shared<SavedProp>) override { SetEnabled(false); }

  void Update() override {
    // The call that starts a reaction sets the counter to 0; the first Update makes it 1 and
    // returns, the second makes it 2 and clears the indexes. The index thus stands through one
    // full Update before it goes.
    constexpr int FramesToBegin = 2;
    if (++_actionResetFrameCounter < FramesToBegin) return;

    for (Ref<CharacterAnimatorController> animator : _reactingSpectatorAnimators) {
      // A spectator may be gone by the time its index is due to be put back.
      if (animator) animator->SetActionIndex(0);
    }
    SetEnabled(false);
  }

 private:
  void SetActionIndexOnChildCharacters(int actionIndex) {
    _reactingSpectatorAnimators.Clear();
    for (Ref<PropComponent> spectator : GetProp()->GetChildren()) {
      const Ref<CharacterAnimatorController> animator = Riders::GetAnimator(spectator);
      // Not every child of the seats has to be a character; those without an animator are left
      // out.
      if (!animator) continue;
      animator->SetActionIndex(actionIndex);
      _reactingSpectatorAnimators.Add(animator);
    }
    _actionResetFrameCounter = 0;
    SetEnabled(true);
  }

  int _cheerAnimationActionIndex = 0;
  int _disappointedAnimationActionIndex = 0;

  List<Ref<CharacterAnimatorController>> _reactingSpectatorAnimators;
  int _actionResetFrameCounter = 0;

  FIELDS(PropTag, _cheerAnimationActionIndex, _disappointedAnimationActionIndex)
};

/// On a map's prop: sends a wave through all spectators, from left to right.
class SoccerStadiumScenePropComponent : public PropTag {
 public:
  void PlayWaveAnimation() {
    const List<Ref<CharacterAnimatorController>> spectators = FindSpectators();
    // Returns before anything is touched, which also keeps the count used as divisor below above
    // zero.
    if (spectators.IsEmpty()) return;

    constexpr float ShortestDuration = 0.01f;
    // A wave may be started while another is running: its raised indexes are put back and its
    // outstanding events dropped before the new ones are added.
    ResetPendingActionIndexes();
    _waveTimer.ClearTimedEvents();
    const float count = static_cast<float>(spectators.Count());
    for (int place = 0; place < spectators.Count(); ++place) {
      // The times are fractions of the whole duration. With four spectators and an interval of 0.5
      // seconds they are 0, 0.25, 0.5 and 0.75 of 2 seconds, so the turns come at 0, 0.5, 1 and
      // 1.5 seconds.
      _waveTimer.AddTimedEvent(place / count, [this, spectator = spectators[place]] { TriggerWaveAction(spectator); });
    }
    // The lower bound keeps the duration above zero when the interval is 0.
    _waveTimer.Start(std::max(_waveInterval * count, ShortestDuration), /*loop=*/false);
    SetEnabled(true);
  }

 protected:
  void OnPropLoaded() override { SetEnabled(false); }

  void Update() override {
    // Comes before the timer, which may raise new indexes in this same call. The other way round,
    // they would be cleared before an animator could see them.
    ResetPendingActionIndexes();
    _waveTimer.Update(Clock::GetDeltaTime());
    // The spectators raised last need one more Update to be put back, so the end of the timer
    // alone isn't enough.
    if (!_waveTimer.IsPlaying() && _animatorsToResetOnNextFrame.IsEmpty()) SetEnabled(false);
  }

 private:
  List<Ref<CharacterAnimatorController>> FindSpectators() const {
    std::vector<Ref<PropComponent>> people;
    for (Ref<PropComponent> bleachers : GetGameplaySession()->GetGroundSurface()->GetChildren()) {
      if (!_bleacherProps.Contains(bleachers->GetPropCatalogEntry())) continue;
      for (Ref<PropComponent> child : bleachers->GetChildren()) {
        if (Riders::GetAnimator(child)) people.push_back(child);
      }
    }
    // Sorts by world position across all blocks, so the wave doesn't depend on the order in which
    // they were placed. Spectators with equal x keep the order they were found in.
    std::ranges::stable_sort(people, {},
                             [](const Ref<PropComponent>& prop) { return prop->GetTransform()->GetPosition().x; });

    List<Ref<CharacterAnimatorController>> spectators;
    for (const Ref<PropComponent>& prop : people) spectators.Add(Riders::GetAnimator(prop));
    return spectators;
  }

  void TriggerWaveAction(Ref<CharacterAnimatorController> animator) {
    // The event was set up when the wave began, and the spectator may have left since.
    if (!animator) return;
    animator->SetActionIndex(_waveActionIndex);
    _animatorsToResetOnNextFrame.Add(animator);
  }

  void ResetPendingActionIndexes() {
    for (Ref<CharacterAnimatorController> animator : _animatorsToResetOnNextFrame) {
      if (animator) animator->SetActionIndex(0);
    }
    _animatorsToResetOnNextFrame.Clear();
  }

  List<Ref<PropCatalogEntry>> _bleacherProps;
  float _waveInterval = 0;  // seconds between neighbours
  int _waveActionIndex = 0;

  List<Ref<CharacterAnimatorController>> _animatorsToResetOnNextFrame;
  SimpleTimer _waveTimer;

  FIELDS(PropTag, _bleacherProps, _waveInterval, _waveActionIndex)
};

REGISTER(SoccerStadiumBleachersComponent, &SoccerStadiumBleachersComponent::Cheer,
         &SoccerStadiumBleachersComponent::ReactDisappointed)
REGISTER(SoccerStadiumScenePropComponent, &SoccerStadiumScenePropComponent::PlayWaveAnimation)

}  // namespace Corvane::World
