#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::Enterprise {
class AssetManager;
}

namespace Corvane::Showroom {

/// Keeps an asset manager for what is below it, and tells which bundles it has open.
class BundleYard : public Component {
 public:
  Shared<Enterprise::AssetManager> GetManager() const { return _manager; }

 protected:
  void Created() override;
  void Update() override;

 private:
  Ref<Label> _openBundles;  // may be none

  Shared<Enterprise::AssetManager> _manager;

  FIELDS(Component, _openBundles)
};

}  // namespace Corvane::Showroom
