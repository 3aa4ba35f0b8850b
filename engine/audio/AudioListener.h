#pragma once

#include "engine/audio/AudioTap.h"
#include "engine/scene/Component.h"

namespace Engine {

/// The ears of a screen: where distances to sources are measured from. Of the enabled ones, the latest is heard.
/// Without any, every source plays flat.
class AudioListener : public Component {
 public:
  static Ref<AudioListener> GetHeard();

  /// The tap gets the whole output for as long as this listener is the heard one. An earlier tap is not running any
  /// more when this returns.
  void SetTap(AudioTap tap);

 protected:
  void Enabled() override;
  void Disabled() override;

 private:
  static void ConnectTap();

  AudioTap _tap;

  FIELDS(Component)
};

}  // namespace Engine
