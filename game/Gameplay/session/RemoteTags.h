#pragma once

#include "engine/core/Format.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"

namespace Corvane::World {

/// The session's tags with these ids, in that order. An id that no tag has is passed over; a tag that is no T throws,
/// and the error calls T by that name.
template <class T>
List<Ref<T>> CollectRemoteTags(const GameplaySession& session, const List<std::string>& ids, const char* name) {
  List<Ref<T>> collected;
  for (const std::string& id : ids) {
    List<Ref<PropTag>> tags;
    if (!session.GetGlobalPropTagCollection()->TryGetPropTagsById(id, tags)) continue;
    for (const Ref<PropTag>& tag : tags) {
      if (!tag.As<T>()) {
        throw InvalidOperationError(
            Format("Trying to collect propTag which is not a {0}. {1} with Id: {2}", name, tag->GetName(), id));
      }
      collected.Add(tag.As<T>());
    }
  }
  return collected;
}

}  // namespace Corvane::World
