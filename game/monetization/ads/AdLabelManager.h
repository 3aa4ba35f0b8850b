/*
 * Keeps a button style for each placement name. The configuration callback refills the map, and
 * GetVideoButtonStyle only reads it, so a lookup reflects the last configuration that had labels.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "game/monetization/ads/VideoAdTypes.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
struct CommonBackendConfiguration;

/// Knows from the remote configuration how the video button of each placement is labelled.
class AdLabelManager : public SharedObject {
 public:
  explicit AdLabelManager(const Shared<BackendConfigurationManager>& backendConfigurationManager);

  VideoButtonStyle GetVideoButtonStyle(const Text& pos) const {
    // A placement that has no entry, as all do before any labels have arrived, gets Default.
    return _adLabelMap.GetOrDefault(pos, GetDefaultButtonStyle());
  }
  static VideoButtonStyle GetDefaultButtonStyle() { return VideoButtonStyle::Default; }

 private:
  static VideoButtonStyle ParseStyle(const Text& labelType);
  void UpdateGridConfig(const Shared<CommonBackendConfiguration>& configuration);

  OrderedMap<Text, VideoButtonStyle> _adLabelMap;
};

}  // namespace Corvane::Enterprise
