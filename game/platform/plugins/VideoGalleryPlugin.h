#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IVideoGalleryPlugin {
 public:
  virtual ~IVideoGalleryPlugin() = default;
};

/// The phone's gallery of the publisher's videos.
class VideoGalleryPlugin : public Component, public IVideoGalleryPlugin {
 public:
  /// Whether the gallery is ready.
  Event<bool> OnStatusChanged;
  Event<Text> OnFullScreenVideoClose;

  void OpenVideoGallery(const Text& url, const Text& source);
  void VideoGalleryEnter(const Text& source);
  void VideoGalleryExit();

 private:
  // The phone's messages.
  void _SetVideoGalleryReady(const Text& flag);
  void _OnFullscreenVideoClose(const Text& data);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
