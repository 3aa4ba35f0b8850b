/*
 * Finds scenes among the assets and opens them through posted work.
 */
#include "engine/run/SceneLoader.h"

#include "engine/assets/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/scene/Scene.h"

namespace Engine {

bool SceneLoader::Has(std::string_view name) { return Assets::Has(name); }

void SceneLoader::Open(const std::string& name) {
  // Checked now, so the caller gets the error and not the posted work.
  if (!Has(name)) throw ArgumentError(Format("There is no scene {0}.", name));
  // Copies the name, since the caller's string may be gone by then.
  Post([name] { Scene::Open(Assets::Load<Template>(name)); });
}

}  // namespace Engine
