/*
 * Reads a timeline's bindings from content and builds graphs from them, with the binder as both
 * the source of the timeline and the resolver for its tracks.
 */
#include "game/media/timeline/TimelineAssetBinder.h"

namespace Corvane::World {

void ReadContent(Shared<TimelineAssetBinder>& binder, const JsonValue& json, ContentReader& reader) {
  // A new binder each time, so other holders of the old one keep it unchanged.
  binder = MakeShared<TimelineAssetBinder>();
  binder->Read(json, reader);
}

Ref<PlayableGraph> PlayableGraphExtensions::ExtractPlayableGraph(Shared<TimelineAssetBinder> binder,
                                                                 Ref<SceneObject> owner) {
  return CreatePlayableGraph(binder->GetTimelineAsset(), binder, owner);
}

Ref<Object> PlayableGraphExtensions::GetGenericBinding(Shared<IReferenceResolver> resolver, Ref<TrackAsset> track) {
  return resolver ? resolver->GetGenericBinding(track) : nullptr;
}

REGISTER(TimelineAssetBinder)

}  // namespace Corvane::World
