#pragma once

#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RenderTexture;
class Texture;
}  // namespace Engine

/// For screenshots. The pixels are read back from the graphics device, which takes its time.
namespace Corvane::World::CameraRenderToTextureExtensions {

/// Draws once, at the texture's size.
void RenderToTexture(Ref<Camera> camera, Ref<Texture> texture);
/// The texture takes the other's size.
void WritePixelsToTexture2D(Ref<RenderTexture> renderTexture, Ref<Texture> texture);

}  // namespace Corvane::World::CameraRenderToTextureExtensions
