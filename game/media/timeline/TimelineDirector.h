#pragma once

#include "engine/scene/Component.h"
#include "game/media/timeline/ITimelineDirector.h"
#include "game/media/timeline/TimelineAssetBinder.h"
#include "game/util/FloatRange.h"

namespace Corvane::World {

/// What becomes of a play when its director is disabled.
ENUM(DisableTimelineBehaviour, LeaveAsIs, Pause, Stop);

/// Owns a timeline with the objects that are bound to it, and builds its player on first use.
class TimelineDirector : public Component {
 public:
  /// A new player has none of the old one's handlers.
  Event<Shared<ITimelineDirector>> OnPlayerCreated;
  Event<Shared<ITimelineDirector>> OnPlayerDestroyed;

  /// Never none: without a timeline it is one that does nothing.
  Shared<ITimelineDirector> GetPlayer();
  /// Disposes the present one first.
  Shared<ITimelineDirector> BuildPlayer();
  void DestroyPlayer();
  /// Builds none.
  bool IsPlayerValid() const { return cachedPlayer && cachedPlayer->IsValid(); }

  /// For content to call.
  void PlayFromStart() { GetPlayer()->PlayFromStart(); }
  void Stop() { GetPlayer()->Stop(); }

  /// For the players that are built from now on.
  WrapMode GetWrapMode() const { return wrapMode; }
  void SetWrapMode(WrapMode mode) { wrapMode = mode; }
  bool GetPlayOnAwake() const { return playOnAwake; }
  void SetPlayOnAwake(bool plays) { playOnAwake = plays; }
  Shared<TimelineAssetBinder> GetTimelineBinder() const { return timelineBinder; }

  /// Of every output track of that name. A player that exists learns of it by RefreshBindings; tracks that look their
  /// object up when they are built need a new player.
  void SetTrackBinding(std::string_view trackName, Ref<Object> object);
  void RefreshBindings() { GetPlayer()->RefreshBindings(); }

 protected:
  void Created() override;
  void Disabled() override;
  void Destroyed() override { DestroyPlayer(); }

 private:
  Shared<TimelineAssetBinder> timelineBinder = MakeShared<TimelineAssetBinder>();
  TimeUpdateMode updateMode = TimeUpdateMode::GameTime;
  WrapMode wrapMode = WrapMode::None;
  StopPlaybackBehaviour stopBehaviour = StopPlaybackBehaviour::ForceFirstFrame;
  DestroyPlaybackBehaviour destroyBehaviour = DestroyPlaybackBehaviour::Revert;
  DisableTimelineBehaviour disableBehaviour = DisableTimelineBehaviour::LeaveAsIs;
  bool playOnAwake = false;
  FloatRange playOnAwakeDelay;  // seconds

  Shared<ITimelineDirector> cachedPlayer;

  FIELDS(Component, timelineBinder, updateMode, wrapMode, stopBehaviour, destroyBehaviour, disableBehaviour,
         playOnAwake, playOnAwakeDelay)
};

}  // namespace Corvane::World
