/*
 * Sends gallery calls to the Android activity by method name and raises the phone's messages as
 * events. The class keeps no readiness flag, so a listener must hold on to the last status it was
 * given.
 */
#include "game/platform/plugins/VideoGalleryPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

void VideoGalleryPlugin::OpenVideoGallery(const Text& url, const Text& source) {
  AndroidPluginManager::Instance().ActivityCall("openVideoGallery", url, source);
}

void VideoGalleryPlugin::VideoGalleryEnter(const Text& source) {
  AndroidPluginManager::Instance().ActivityCall("onEnterVideoGallery", source);
}

void VideoGalleryPlugin::VideoGalleryExit() { AndroidPluginManager::Instance().ActivityCall("onExitVideoGallery"); }

// The flag arrives as text and becomes a bool here, so listeners needn't know how the phone spells
// it.
void VideoGalleryPlugin::_SetVideoGalleryReady(const Text& flag) {
  OnStatusChanged.Raise(MessagePayload::IsTrue(flag));
}

void VideoGalleryPlugin::_OnFullscreenVideoClose(const Text& data) { OnFullScreenVideoClose.Raise(data); }

REGISTER(VideoGalleryPlugin, &VideoGalleryPlugin::_SetVideoGalleryReady, &VideoGalleryPlugin::_OnFullscreenVideoClose)

}  // namespace Corvane::Enterprise
