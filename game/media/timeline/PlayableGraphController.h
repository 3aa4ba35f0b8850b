/*
 * Holds the settings, the graph and the bindings of one player, and answers the tracks' questions
 * about them as their resolver. Setters for stop, destroy and wrap only store a value; it takes
 * effect when Play copies it, when Stop reads it, or when a track asks through RevertsOnStop or
 * RevertsOnDestroy. Operations on the graph depend on IsValid, so they do nothing after Dispose.
 */
#pragma once

#include "game/media/timeline/GraphPlaybackBehaviour.h"
#include "game/media/timeline/TimelineAssetBinder.h"
#include "game/media/timeline/TimelineBookmark.h"

namespace Corvane::World {

/// The working player. It is its graph's resolver, so that tracks can reach it, and lives at least as long as that.
class PlayableGraphController : public ITimelineDirector, public IReferenceResolver, public SharedObject {
 public:
  static Shared<PlayableGraphController> Create(Shared<TimelineAssetBinder> binder, Ref<SceneObject> owner,
                                                TimeUpdateMode updateMode);

  StopPlaybackBehaviour GetStopBehaviour() const { return _stopBehaviour; }
  void SetStopBehaviour(StopPlaybackBehaviour behaviour) override { _stopBehaviour = behaviour; }
  DestroyPlaybackBehaviour GetDestroyBehaviour() const { return _destroyBehaviour; }
  void SetDestroyBehaviour(DestroyPlaybackBehaviour behaviour) override { _destroyBehaviour = behaviour; }
  WrapMode GetWrapMode() const { return _wrapMode; }
  void SetWrapMode(WrapMode mode) override { _wrapMode = mode; }
  // Needs a graph, so Play and Evaluate ask IsValid first.
  TimeUpdateMode GetTimeUpdateMode() const { return _graph->GetTimeUpdateMode(); }
  void SetTimeUpdateMode(TimeUpdateMode mode) override;
  bool IsNestedSequence() const { return _isNestedSequence; }
  void SetIsNestedSequence(bool isNested) override { _isNestedSequence = isNested; }

  Ref<PlayableGraph> GetGraph() const { return _graph; }
  GraphPlaybackState GetState() const override;
  Ref<TimelineAsset> GetTimelineAsset() const override { return _timelineAsset; }
  // Asked of the asset and not of the graph, so it needs no valid player.
  double GetDuration() const override { return _timelineAsset ? _timelineAsset->GetDuration() : 0; }
  // All three are needed, since the operations use them without further checks.
  bool IsValid() const override { return _graph && graphPlaybackBehaviour && rootPlayable; }

  void Evaluate(float deltaTime) override;
  void SetTime(double time) override;
  // The root's time. The behaviour keeps its own, which is brought into line with this one.
  double GetTime() const override { return IsValid() ? rootPlayable->GetTime() : 0; }
  // Counts from the next frame of the behaviour; Stop and PlayFromStart set it back to 0.
  void SetInitialDelay(float delay);
  void Play() override;
  void PlayFromStart() override;
  void PlayWithDelay(float delay) override;
  void Stop() override;
  void Pause() override;
  void PlayBookmark(std::string_view bookmarkName) override;
  // The bookmark must not be null, as its time is read before anything else.
  void PlayBookmark(Ref<TimelineBookmark> bookmark);
  void SetSpeed(float speed) override;
  void RefreshBindings() override;
  void SetTrackMute(std::string_view trackName, bool isMute) override;
  void Dispose() override;

  Ref<Object> GetReferenceValue(int id) const override { return timelineBinder->GetReferenceValue(id); }
  void RaiseSignal(std::string_view name) const override { timelineBinder->RaiseSignal(name); }
  bool RevertsOnStop() const override { return _stopBehaviour == StopPlaybackBehaviour::Revert; }
  bool RevertsOnDestroy() const override { return _destroyBehaviour == DestroyPlaybackBehaviour::Revert; }

 private:
  void Subscribe();
  void Tell(const Event<Shared<ITimelineDirector>>& event);
  void OnNotify(const Ref<Marker>& marker);
  bool CanStop() const;
  double GetTimeAfterStop() const;
  void Reset(double toTime);
  void ApplyMute(Ref<TrackAsset> track, bool isMute);

  StopPlaybackBehaviour _stopBehaviour = StopPlaybackBehaviour::ForceFirstFrame;
  DestroyPlaybackBehaviour _destroyBehaviour = DestroyPlaybackBehaviour::Revert;
  // Replaced in Create by the binder's mode.
  WrapMode _wrapMode = WrapMode::None;
  bool _isNestedSequence = false;

  Ref<TimelineAsset> _timelineAsset;
  // Kept after the player has become the resolver: references and signals are passed on to it, and
  // RefreshBindings looks the bindings up in it.
  Shared<TimelineAssetBinder> timelineBinder;
  Ref<PlayableGraph> _graph;
  Ref<Playable> rootPlayable;
  Ref<GraphPlaybackBehaviour> graphPlaybackBehaviour;
  // Filled once in Create, so PlayBookmark finds the names that the timeline had then.
  OrderedMap<std::string, Ref<TimelineBookmark>> cachedBookmarks;
  BookmarkPlay _bookmarkPlay;
  // To the behaviour's events. Their handlers hold a bare pointer to this player.
  std::vector<Connection> _connections;
};

}  // namespace Corvane::World
