#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::Enterprise {
class AssetLoader;
class AssetManager;
}  // namespace Corvane::Enterprise

namespace Corvane::Showroom {

/// A wrapped building. Unwrapping it downloads what is missing and loads it; wrapping it gives its bundle back.
class BundlePlot : public Component {
 public:
  void Toggle();

 protected:
  void Started() override;
  void Destroyed() override;

 private:
  Task<> Unwrap();
  void Wrap();

  AssetReference _building;
  DlcReference _download;  // none for a shipped building
  Ref<SceneObject> _wrapping;
  Ref<Label> _caption;

  Shared<Enterprise::AssetManager> _manager;
  Shared<Enterprise::AssetLoader> _loader;
  Ref<SceneObject> _shown;
  Task<> _unwrapping;

  FIELDS(Component, _building, _download, _wrapping, _caption)
};

}  // namespace Corvane::Showroom
