/*
 * Swaps a still picture for a video panel once the film's file is ready, and keeps track of
 * whether it should be playing. Each Initialize raises _dataVersion, and a load that resumes with
 * an older number, or after the component's end, changes nothing.
 */
#include "game/screens/shop/SubscriptionVideo.h"

#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/purchases/VideoDlcManager.h"
#include "game/presentation/widgets/UiVideoPlayer.h"

namespace Corvane::World {

void SubscriptionVideo::Initialize() {
  // Two calls in a row give versions 1 and 2; when the first fetch ends, 1 no longer matches and
  // it stops there.
  ++_dataVersion;
  StopVideo();
  ShowPanel(false);
  if (IapUtils::IsVideoPlaybackEnabled()) LoadVideoAsync(_dataVersion);
}

void SubscriptionVideo::PlayVideo(bool forcePrepare) {
  if (_videoIsPlaying) return;

  _videoPlayer->Play(forcePrepare);
  _videoIsPlaying = true;
}

void SubscriptionVideo::StopVideo() {
  if (!_videoIsPlaying) return;

  _videoIsPlaying = false;
  // Checked because Destroyed also leads here, when the player and the picture may already be
  // gone.
  if (_videoPlayer) _videoPlayer->Stop();
  if (_videoStaticContent) _videoStaticContent->SetActive(true);
}

void SubscriptionVideo::Created() {
  _playbackStarted = _videoPlayer->OnPlaybackStarted.Add(this, [this] { _videoStaticContent->SetActive(false); });
}

void SubscriptionVideo::ApplicationPaused(bool isPaused) {
  if (isPaused) return StopVideo();
  if (IsActiveAndEnabled()) PlayVideo(true);
}

Task<> SubscriptionVideo::LoadVideoAsync(int dataVersion) {
  const Shared<VideoDlcManager> videos = ManagerSystem::Instance()->GetVideoDlcManager();
  try {
    const Task<> fetching = videos->EnsureReadyAsync(_videoPath);
    co_await fetching;
    if (!IsAlive() || dataVersion != _dataVersion) co_return;

    ShowPanel(true);
    _videoPlayer->InitializeFromFilePath(videos->GetVideoPath(_videoPath).string());
    _videoIsPlaying = false;  // the hidden player didn't hear a wish that came during the download
    PlayVideo(true);
  } catch (const Error&) {
    // A failed older fetch must not hide the panel that a newer one has shown.
    if (IsAlive() && dataVersion == _dataVersion) ShowPanel(false);
  }
}

void SubscriptionVideo::ShowPanel(bool isShown) {
  _videoPlayer->GetOwner()->SetActive(isShown);
  _videoPanel->SetActive(isShown);
  _subscriptionImage->SetActive(!isShown);
}

REGISTER(SubscriptionVideo)

}  // namespace Corvane::World
