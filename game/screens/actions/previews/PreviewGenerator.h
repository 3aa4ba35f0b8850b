#pragma once

#include "engine/core/Event.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RawImage;
class RectTransform;
class RenderTexture;
}  // namespace Engine

namespace Corvane::World {

/// Films what lies in a rectangle of the interface into a small texture, and only when something has changed.
class PreviewGenerator : public Component {
 public:
  void ForceNextUpdate() { _forceNextUpdate = true; }

 protected:
  void Created() override;
  void LateUpdate() override;
  void Destroyed() override;

 private:
  static constexpr int TextureSize = 160;

  Ref<Camera> _previewCamera;
  Ref<RectTransform> _captureRect;
  Ref<RawImage> _previewImage;
  int _msaa = 2;  // so many pixels each way are smoothed into one

  Ref<RenderTexture> _previewTexture;
  Connection _filmed;
  bool _forceNextUpdate = true;  // until the camera has drawn, which not every frame does
  Rect _previousRect;            // in the world

  FIELDS(Component, _previewCamera, _captureRect, _previewImage, _msaa)
};

}  // namespace Corvane::World
