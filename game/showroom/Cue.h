#pragma once

#include "engine/scene/Component.h"
#include "engine/types/AuthoredEvent.h"
#include "game/media/timeline/ITimelineDirector.h"

namespace Corvane::Showroom {

/// Lets content play the TimelineDirector beside it, and hear when that pauses.
class Cue : public Component {
 public:
  AuthoredEvent<> OnPlayed;
  AuthoredEvent<> OnPaused;

  void Play();
  void PlayFromStart();
  void PlayBookmark(std::string_view name);

 protected:
  void Created() override;

 private:
  Shared<World::ITimelineDirector> GetPlayer() const;

  Connection _paused;

  FIELDS(Component, OnPlayed, OnPaused)
};

}  // namespace Corvane::Showroom
