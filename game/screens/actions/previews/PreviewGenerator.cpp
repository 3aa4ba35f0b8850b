/*
 * Points a camera at a rectangle of the interface and draws it into a texture that a RawImage
 * shows. LateUpdate enables the camera only while a picture is wanted, and the camera's End stage
 * clears that wish.
 */
#include "game/screens/actions/previews/PreviewGenerator.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"

namespace Corvane::World {

void PreviewGenerator::Created() {
  _previewTexture = RenderTexture::Create(TextureSize * _msaa, TextureSize * _msaa);
  _previewImage->SetTexture(_previewTexture);
  _previewCamera->SetTargetTexture(_previewTexture);
  _filmed = _previewCamera->OnRenderStage.Add(this, [this](RenderStage stage, auto&) {
    if (stage == RenderStage::End) _forceNextUpdate = false;
  });
}

void PreviewGenerator::LateUpdate() {
  const Rect area = _captureRect->ToWorld(_captureRect->GetRect());
  // Stores the new area and compares it with the old one, so moving or resizing the rectangle also
  // asks for a picture.
  if (std::exchange(_previousRect, area) != area) _forceNextUpdate = true;

  // An empty area would divide by zero below; the request stays pending until the area has a size.
  const bool films = _forceNextUpdate && area.Width > 0 && area.Height > 0;
  _previewCamera->SetEnabled(films);
  if (!films) return;

  const Ref<Transform> camera = _previewCamera->GetTransform();
  camera->SetPosition(Vector3(area.GetCenter(), camera->GetPosition().z));
  // The orthographic size is half the visible height: an area of 3 by 2 gives 1, with an aspect of
  // 1.5.
  _previewCamera->SetOrthographicSize(area.Height / 2);
  _previewCamera->SetAspect(area.Width / area.Height);
}

void PreviewGenerator::Destroyed() {
  if (_previewCamera) _previewCamera->SetEnabled(false);
  _previewTexture->Unload();
}

REGISTER(PreviewGenerator)

}  // namespace Corvane::World
