#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IDisplayObstructionsPlugin {
 public:
  virtual ~IDisplayObstructionsPlugin() = default;
};

/// The notches and corners of the phone's display, as JSON.
class DisplayObstructionsPlugin : public Component, public IDisplayObstructionsPlugin {
 public:
  Event<Text> OnInfoChanged;

  Text LoadInfo();

 private:
  // The phone's messages.
  void _OnDisplayObstructionsInfoChange(const Text& json);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
