#pragma once

#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class UiVideoPlayer;

/// The film of the subscription, wherever that is advertised. A still picture stands for it until its file is there,
/// and for good when there is none or films are switched off.
class SubscriptionVideo : public Component {
 public:
  /// Fetches the film and plays it. An earlier fetch is dropped.
  void Initialize();
  void PlayVideo(bool forcePrepare);
  void StopVideo();
  bool IsPlaying() const { return _videoIsPlaying; }

 protected:
  void Created() override;
  void Disabled() override { StopVideo(); }
  void Destroyed() override { StopVideo(); }
  void ApplicationPaused(bool isPaused) override;

 private:
  Task<> LoadVideoAsync(int dataVersion);
  void ShowPanel(bool isShown);

  Ref<SceneObject> _videoPanel;
  Ref<SceneObject> _videoStaticContent;  // in the panel, until the first frame
  Ref<SceneObject> _subscriptionImage;   // in place of the panel
  Ref<UiVideoPlayer> _videoPlayer;
  Text _videoPath;

  bool _videoIsPlaying = false;
  int _dataVersion = 0;
  Connection _playbackStarted;

  FIELDS(Component, _videoPanel, _videoStaticContent, _subscriptionImage, _videoPlayer, _videoPath)
};

}  // namespace Corvane::World
