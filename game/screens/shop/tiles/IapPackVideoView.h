#pragma once

#include "engine/core/Task.h"
#include "game/screens/shop/tiles/IapPackView.h"

namespace Corvane::World {

class UiVideoPlayer;

/// A tile with a film over its picture. Of all such tiles in the game one plays at a time.
class IapPackVideoView : public IapPackView {
 public:
  /// Never as in a contextual shop. A tile that is active begins to play.
  void Initialize(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                  StateAction onDetailedViewAction, StateAction onBuyAction, Shared<AssetLoader> assetLoader,
                  bool isContextualShop) override;

  /// The list's wish, which also holds after a pause.
  void SetVideoEnabled(bool videoEnabled);
  void PlayVideo(bool forcePrepare);
  void StopVideo();
  /// It was asked to play, whether or not its film has come.
  bool IsPlaying() const { return _isPlaying; }
  /// A list lets it play only while all of this is on the screen.
  Ref<RectTransform> GetVisibilityRect() const { return _visibilityRect; }

 protected:
  void Created() override;
  void Disabled() override { StopVideo(); }
  void Destroyed() override { StopVideo(); }
  void ApplicationPaused(bool isPaused) override;

 private:
  Task<> LoadVideoAsync(Text file, int dataVersion);
  void ReportVideoError(const Text& message) const;

  static inline Ref<IapPackVideoView> s_playingPackView;

  Ref<UiVideoPlayer> _videoPlayer;
  Ref<RectTransform> _visibilityRect;

  bool _videoEnabled = false;
  bool _isPlaying = false;
  int _dataVersion = 0;  // a film that comes for an earlier one is dropped
  Connection _videoFailed;

  FIELDS(IapPackView, _videoPlayer, _visibilityRect)
};

}  // namespace Corvane::World
