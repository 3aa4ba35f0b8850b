#pragma once

#include "engine/scene/Component.h"
#include "game/util/VfxPrefabIdentifier.h"

namespace Corvane::World {

/// Offers the children of its object as effects, by their names, for as long as it is enabled.
class VfxLibrary : public Component {
 public:
  /// None when it has no such effect.
  Ref<SceneObject> TryGetPrefab(const VfxPrefabIdentifier& identifier) const;

 protected:
  void Created() override;
  void Enabled() override;
  void Disabled() override;

 private:
  OrderedMap<Text, Ref<SceneObject>> _assets;

  FIELDS(Component)
};

/// Finds an effect in the libraries that are enabled. The caller makes the copy.
class VfxLibraryManager {
 public:
  /// None until start-up has published it.
  static Shared<VfxLibraryManager> Instance() { return _instance; }
  static void SetInstance(Shared<VfxLibraryManager> instance) { _instance = std::move(instance); }

  void AddLibrary(Ref<VfxLibrary> vfxLibrary);
  void RemoveLibrary(Ref<VfxLibrary> vfxLibrary);

  Ref<SceneObject> TryGetPrefab(const VfxPrefabIdentifier& identifier) const;
  /// Throws ArgumentError where the other answers none.
  Ref<SceneObject> GetPrefab(const VfxPrefabIdentifier& identifier) const;

 private:
  static inline Shared<VfxLibraryManager> _instance;

  List<Ref<VfxLibrary>> _libraries;
};

}  // namespace Corvane::World
