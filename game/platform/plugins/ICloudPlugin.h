#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Values in a cloud that only another platform has: here nothing is saved, and every key reads as empty.
class IICloudPlugin {
 public:
  virtual ~IICloudPlugin() = default;

  virtual void SaveToICloud(const Text& key, const Text& value) = 0;
  virtual Text ReadFromICloud(const Text& key) = 0;
};

/// IICloudPlugin on the phone.
class ICloudPlugin : public Component, public IICloudPlugin {
 public:
  Event<Text> OniOSiCloudValueChanged;

  void SaveToICloud(const Text&, const Text&) override {}
  Text ReadFromICloud(const Text&) override { return ""; }

 private:
  // The phone's messages.
  void _ObservedICloudValueChanged(const Text& value);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
