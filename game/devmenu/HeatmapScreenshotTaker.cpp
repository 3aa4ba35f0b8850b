/*
 * Renders the area within which the location's camera can be dragged, and writes the picture
 * together with a text that gives the area's borders, so that places in the world can be matched
 * to pixels. A camera made just for this does the rendering and is destroyed before anything is
 * written. SaveToFile then gives both files one name and passes them to SaveForSupport, whose
 * errors reach the caller.
 */
#include "game/devmenu/HeatmapScreenshotTaker.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/devmenu/SupportFile.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/util/CameraRenderToTextureExtensions.h"

namespace Corvane::World {

Shared<GameplaySession> HeatmapScreenshotTaker::GetGameplaySession() {
  // Any other base screen gives none here and ends in the error.
  const auto location = BaseState::GetBaseScreen().As<GameplayState>();
  if (!location) throw InvalidOperationError("Gameplay state not found");
  return location->GetGameplaySession();
}

void HeatmapScreenshotTaker::CreateHeatmapScreenshot() {
  const Ref<CameraDragComponent> drag = GetGameplaySession()->GetMap()->GetCameraDragComponent();
  const Bounds bounds = drag ? drag->GetBounds() : Bounds();
  const Vector3 size = bounds.GetSize();
  // Put as a negation so that a size that is not a number is refused too. It also keeps 0 out of
  // the divisions below.
  if (!(size.x > 0 && size.y > 0)) throw InvalidOperationError("The location has no area to take a picture of");

  // The height follows the area's proportions: 40 by 20 units give 2048 by 1024 pixels. A very
  // flat area still gets one row, and a very tall one no more than LargestHeight.
  const int height = static_cast<int>(std::clamp(Width * size.y / size.x, 1.0f, float(LargestHeight)));
  const Ref<SceneObject> owner = SceneObject::Create("HeatmapCamera");
  owner->GetTransform()->SetPosition({bounds.Center.x, bounds.Center.y, -10});
  const Ref<Camera> camera = owner->AddComponent<Camera>();
  // Switched off, so that it takes no part in drawing the normal frames.
  camera->SetEnabled(false);
  // Taken from the area and not from the picture, whose height may have been limited.
  camera->SetAspect(size.x / size.y);
  // The orthographic size is half the height that is seen, and so are the extents.
  camera->SetOrthographicSize(bounds.Extents.y);

  const Ref<Texture> picture = Texture::Create(Pixels(Width, height));
  CameraRenderToTextureExtensions::RenderToTexture(camera, picture);
  // The pixels have to be fetched before the texture is unloaded.
  const Pixels pixels = picture->GetPixels();
  picture->Unload();
  DestroyNow(owner);
  SaveToFile(pixels, bounds);
}

void HeatmapScreenshotTaker::SaveToFile(const Pixels& screenshot, const Bounds& bounds) {
  // Made once for both files, so that the picture and its text can't get different seconds.
  const std::string name = NewFileName();
  const std::string area = Format("minx: {0}\nmaxx: {1}\nminy: {2}\nmaxy: {3}", bounds.GetMin().x, bounds.GetMax().x,
                                  bounds.GetMin().y, bounds.GetMax().y);
  SaveForSupport({{name + ".png", EncodePng(screenshot)}, {name + ".txt", area}});
}

std::string HeatmapScreenshotTaker::NewFileName() {
  const DateTime now = Clock::GetUtcNow().ToLocalTime();
  return Format("heatmap_{0}_{1:D4}-{2:D2}-{3:D2}_{4:D2}-{5:D2}-{6:D2}", GetGameplaySession()->GetMapID(),
                now.GetYear(), now.GetMonth(), now.GetDay(), now.GetHour(), now.GetMinute(), now.GetSecond());
}

}  // namespace Corvane::World
