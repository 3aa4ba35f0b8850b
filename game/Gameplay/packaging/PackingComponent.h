#pragma once

#include <functional>

#include "game/Gameplay/props/IUnfinished.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// The bookmark of a timeline from which on what is wrapped or unwrapped may be carried again.
inline constexpr std::string_view SafeToPickupBookmark = "SafeToPickup";

/// Takes props into its package, where they rest out of sight, and are saved as any child is.
class PackingComponent : public PropTag, public IUnfinished {
 public:
  /// Ignored while another packing runs; `onComplete` is then never called.
  void Package(Ref<PropComponent> prop, bool playAnimation, std::function<void()> onComplete);
  void Package(const List<Ref<PropComponent>>& props, bool playAnimation, std::function<void()> onComplete);
  /// Lays its own package, which is new, onto a surface, and packs the props there. No tap opens it meanwhile.
  void PackageOn(Ref<PropParent> surface, const List<Ref<PropComponent>>& props, bool playAnimation);
  void FinalizePacking();
  bool IsUnfinished() const override { return _isPackaging; }

 protected:
  void Created() override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  Vector3 MakeRoomOn(Ref<PropParent> surface, const List<Ref<PropComponent>>& props) const;

  Ref<PropParent> _packagedItemContainer;  // its object shows only during the packing
  Ref<TimelineDirector> _packagingTimeline;
  bool _offsetToSurfaceAttachPoint = false;  // the props lie there by their attach points, not their origins

  bool _isPackaging = false;
  std::function<void()> _onComplete;

  FIELDS(PropTag, _packagedItemContainer, _packagingTimeline, _offsetToSurfaceAttachPoint)
};

/// A machine that wraps what lands on it, if it can in a package of another kind than that is itself.
class ItemPackagerComponent : public PropTag {
 public:
  Ref<PropParent> PackingContainer;

  /// Throws MissingComponentError for a package that can't be packed and unpacked.
  void PackageProp(Ref<PropComponent> prop, bool animated);
  void HandleChildLanded(Ref<PropComponent> prop) { PackageProp(prop, /*animated=*/true); }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;

 private:
  Ref<PropCatalogEntry> ChoosePackageFor(Ref<PropComponent> prop) const;

  List<Ref<PropCatalogEntry>> _packagedItemContainerEntries;

  FIELDS(PropTag, PackingContainer, _packagedItemContainerEntries)
};

}  // namespace Corvane::World
