#pragma once

#include <string_view>

#include "engine/scene/Scene.h"

namespace Testing {

/// A template out of its JSON text, for as long as the test runs. Throws as the bake would.
Engine::Ref<Engine::Template> MakeTemplate(std::string_view json);

/// A copy of such a template, in the scene.
Engine::Ref<Engine::SceneObject> Build(std::string_view json);

}  // namespace Testing
