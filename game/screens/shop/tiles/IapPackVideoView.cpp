/*
 * Fetches an offer's film, gives it to a player that stays hidden until then, and tracks which
 * tile plays. Initialize starts the load under a new _dataVersion and lets the base fill the card.
 * Playing may be asked for before the film has come; LoadVideoAsync then makes up for it.
 * PlayVideo and StopVideo keep _isPlaying and the shared s_playingPackView in step.
 */
#include "game/screens/shop/tiles/IapPackVideoView.h"

#include "engine/ui/RectTransform.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/VideoDlcManager.h"
#include "game/presentation/widgets/UiVideoPlayer.h"

namespace Corvane::World {

void IapPackVideoView::Initialize(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                                  StateAction onDetailedViewAction, StateAction onBuyAction,
                                  Shared<AssetLoader> assetLoader, bool) {
  StopVideo();
  // Makes loads that are still under way for an earlier offer stale.
  ++_dataVersion;
  _videoPlayer->GetOwner()->SetActive(false);
  if (iapOfferData->ShowVideo(IapUtils::IsVideoPlaybackEnabled()))
    LoadVideoAsync(iapOfferData->_videoAssetPath, _dataVersion);

  IapPackView::Initialize(uiResources, iapOfferData, onDetailedViewAction, onBuyAction, assetLoader, false);
  // After the base, because PlayVideo refuses until that has set the initialized flag.
  if (IsActiveAndEnabled()) PlayVideo(false);
}

void IapPackVideoView::SetVideoEnabled(bool videoEnabled) {
  _videoEnabled = videoEnabled;
  videoEnabled ? PlayVideo(false) : StopVideo();
}

void IapPackVideoView::PlayVideo(bool forcePrepare) {
  if (!GetInitialized() || _isPlaying) return;

  // The other tile stops before this one is recorded, since StopVideo clears s_playingPackView.
  if (s_playingPackView) s_playingPackView->StopVideo();
  s_playingPackView = this;
  _videoPlayer->Play(forcePrepare);
  _isPlaying = true;
}

void IapPackVideoView::StopVideo() {
  // Without this return, a tile that isn't playing would clear the record of the one that is.
  if (!_isPlaying) return;

  if (_videoPlayer) _videoPlayer->Stop();
  _isPlaying = false;
  s_playingPackView = nullptr;
}

void IapPackVideoView::Created() {
  _videoFailed = _videoPlayer->OnVideoError.Add(this, &IapPackVideoView::ReportVideoError);
}

void IapPackVideoView::ApplicationPaused(bool isPaused) {
  // _videoEnabled stays as it was, so the return from the pause knows whether to play again.
  if (isPaused) return StopVideo();
  if (_videoEnabled && IsActiveAndEnabled()) PlayVideo(true);
}

// The path is taken by value, so the coroutine has its own copy across the wait.
Task<> IapPackVideoView::LoadVideoAsync(Text file, int dataVersion) {
  const Shared<VideoDlcManager> videos = ManagerSystem::Instance()->GetVideoDlcManager();
  try {
    const Task<> fetching = videos->EnsureReadyAsync(file);
    co_await fetching;
    // During the wait the tile may have died or got another offer: a load begun as version 3 ends
    // here once Initialize has made it 4.
    if (!IsAlive() || dataVersion != _dataVersion) co_return;

    _videoPlayer->GetOwner()->SetActive(true);
    _videoPlayer->InitializeFromFilePath(videos->GetVideoPath(file).string());
    // The hidden player didn't hear a wish that came during the download.
    if (_isPlaying) _videoPlayer->Play(true);
  } catch (const Error&) {
    // A stale load that fails must not hide the player of a newer one.
    if (IsAlive() && dataVersion == _dataVersion) _videoPlayer->GetOwner()->SetActive(false);
  }
}

void IapPackVideoView::ReportVideoError(const Text& message) const {
  NoVideoShowError::Create("IapShopState", GetIapOfferData()->_worldIapPack->Id,
                           MakeShared<VideoErrorData>(VideoErrorData{message}))
      .Post();
}

REGISTER(IapPackVideoView)

}  // namespace Corvane::World
