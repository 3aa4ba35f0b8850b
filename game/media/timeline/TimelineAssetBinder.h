#pragma once

#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineBindings.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The timeline of a TimelineDirector, and all that is bound to it.
class TimelineAssetBinder : public TimelineBindings {
 public:
  /// What a new player starts with, before its director gives it its own.
  WrapMode GetExtrapolationMode() const { return extrapolationMode; }

 private:
  WrapMode extrapolationMode = WrapMode::None;

  FIELDS(TimelineBindings, extrapolationMode)
};

void ReadContent(Shared<TimelineAssetBinder>& binder, const JsonValue& json, ContentReader& reader);

class PlayableGraphExtensions {
 public:
  static Ref<PlayableGraph> CreatePlayableGraph(Ref<TimelineAsset> timeline, Shared<IReferenceResolver> resolver,
                                                Ref<SceneObject> owner) {
    return PlayableGraph::Create(timeline, resolver, owner);
  }
  static Ref<PlayableGraph> ExtractPlayableGraph(Shared<TimelineAssetBinder> binder, Ref<SceneObject> owner);
  static void UpdateBindings(Ref<PlayableGraph> graph, Shared<IReferenceResolver> resolver) {
    if (resolver) graph->UpdateBindings(*resolver);
  }
  /// None once a player has become the graph's resolver: a track looks its binding up while the graph is built.
  static Ref<Object> GetGenericBinding(Shared<IReferenceResolver> resolver, Ref<TrackAsset> track);
};

}  // namespace Corvane::World
