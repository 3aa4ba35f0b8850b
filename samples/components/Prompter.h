#pragma once

#include "engine/scene/Component.h"
#include "engine/types/AuthoredEvent.h"
#include "game/media/timeline/ITimelineDirector.h"

namespace Corvane::Showroom {

/// Leads the play of the TimelineDirector beside it from act to act, and tells content when it waits.
class Prompter : public Component {
 public:
  AuthoredEvent<> OnPlayed;
  AuthoredEvent<> OnPaused;

  void Play();
  void PlayBookmark(std::string_view name);

 protected:
  void Created() override;

 private:
  Shared<World::ITimelineDirector> GetPlayer() const;

  Connection _paused;

  FIELDS(Component, OnPlayed, OnPaused)
};

}  // namespace Corvane::Showroom
