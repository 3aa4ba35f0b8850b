#pragma once

#include <string_view>

#include "engine/scene/Scene.h"

namespace Testing {

/// An asset out of its JSON text, for as long as the test runs: the class that "is" names, or a template. It may refer
/// to the shipped assets and begin "from" those of the content. Throws as the bake would.
Engine::Ref<Engine::Asset> ReadAsset(std::string_view json);

template <class T>
Engine::Ref<T> ReadAsset(std::string_view json) {
  return ReadAsset(json).Cast<T>();
}

Engine::Ref<Engine::Template> MakeTemplate(std::string_view json);

/// A copy of such a template, in the scene.
Engine::Ref<Engine::SceneObject> Build(std::string_view json);

}  // namespace Testing
