/*
 * Renders a camera into a temporary target of the texture's size, then reads the pixels back and
 * stores them in the texture.
 */
#include "game/util/CameraRenderToTextureExtensions.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"

namespace Corvane::World::CameraRenderToTextureExtensions {

void RenderToTexture(Ref<Camera> camera, Ref<Texture> texture) {
  if (!texture) ThrowArgumentNull("texture");

  const Ref<RenderTexture> before = camera->GetTargetTexture();
  const Ref<RenderTexture> temporary = RenderTexture::Create(texture->GetWidth(), texture->GetHeight());
  camera->SetTargetTexture(temporary);
  camera->Render();
  // The earlier target is put back before the temporary one is unloaded, so the camera never keeps
  // a target that is gone.
  camera->SetTargetTexture(before);

  WritePixelsToTexture2D(temporary, texture);
  temporary->Unload();
}

void WritePixelsToTexture2D(Ref<RenderTexture> renderTexture, Ref<Texture> texture) {
  texture->ChangePixels() = renderTexture->ReadPixels();
}

}  // namespace Corvane::World::CameraRenderToTextureExtensions
