/*
 * Makes effects findable by name while the library that holds them is enabled. A library maps its
 * children's names to their objects once, when it is created, then joins the manager's list on
 * enable and leaves it on disable. A lookup asks the libraries in list order and takes the first
 * hit. The manager must be published before a library is enabled.
 */
#include "game/presentation/VfxLibrary.h"

#include "engine/core/Frame.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

void VfxLibrary::Created() {
  for (const Ref<Transform> child : GetTransform()->GetChildren()) _assets.Add(child->GetName(), child->GetOwner());
}

void VfxLibrary::Enabled() { VfxLibraryManager::Instance()->AddLibrary(this); }

// A game reset drops the manager, so a library that is disabled after it has nothing to leave.
void VfxLibrary::Disabled() {
  if (VfxLibraryManager::Instance()) VfxLibraryManager::Instance()->RemoveLibrary(this);
}

Ref<SceneObject> VfxLibrary::TryGetPrefab(const VfxPrefabIdentifier& identifier) const {
  return _assets.GetOrDefault(identifier.GetId());
}

void VfxLibraryManager::AddLibrary(Ref<VfxLibrary> vfxLibrary) {
  if (!_libraries.Contains(vfxLibrary)) _libraries.Add(vfxLibrary);
}

void VfxLibraryManager::RemoveLibrary(Ref<VfxLibrary> vfxLibrary) { _libraries.Remove(vfxLibrary); }

Ref<SceneObject> VfxLibraryManager::TryGetPrefab(const VfxPrefabIdentifier& identifier) const {
  for (const Ref<VfxLibrary> library : _libraries) {
    if (const Ref<SceneObject> prefab = library->TryGetPrefab(identifier)) return prefab;
  }
  return nullptr;
}

Ref<SceneObject> VfxLibraryManager::GetPrefab(const VfxPrefabIdentifier& identifier) const {
  if (!identifier.GetValid()) throw ArgumentError("Invalid identifier");
  const Ref<SceneObject> prefab = TryGetPrefab(identifier);
  if (!prefab) throw ArgumentError("Unable to get VFX prefab with ID " + *identifier.GetId());
  return prefab;
}

REGISTER(VfxLibrary)
ON_RESET(Game, [] { VfxLibraryManager::SetInstance(nullptr); })

}  // namespace Corvane::World
