#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "game/data/props/PropLabels.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {
class PropCatalog;
class PropCatalogEntry;
}  // namespace Corvane::World

namespace Corvane::Showroom {

class Aisle;
class Toy;

/// The cabinets of one kind of props.
struct PropDepartment : Record {
  std::string _title;
  Color _color;
  bool _isForMaps = false;
  World::PropLabel _label = World::PropLabel::None;  // None: whatever the departments before have left
  int _propsPerBoard = 3;                            // at most
  float _scale = 1;                                  // what is too large or too small is made to fit

  bool Takes(Ref<World::PropCatalogEntry> entry) const;

  FIELDS(Record, _title, _color, _isForMaps, _label, _propsPerBoard, _scale)
};

/// Sets up a row of cabinets with every prop of the catalog, each above its id. A map is shown by its building.
class PropCabinets : public Component {
 protected:
  void Started() override;
  void Destroyed() override;

 private:
  using Entries = List<Ref<World::PropCatalogEntry>>;

  void FillDepartment(const PropDepartment& department, const Entries& entries);
  /// Answers its boards, from the top down.
  List<Ref<Transform>> AddCabinet(const PropDepartment& department);
  /// The place is that of the foot, in a compartment of this width.
  void Exhibit(Ref<World::PropCatalogEntry> entry, Vector3 place, float width, float usualScale);
  Ref<Transform> MakeProp(Ref<World::PropCatalogEntry> entry) const;
  void FitRoom();

  Ref<World::PropCatalog> _catalog;
  List<PropDepartment> _departments;
  Ref<Transform> _cabinet;  // templates, like the next three
  Ref<Toy> _carrier;
  Ref<Transform> _idTag;
  Ref<SpriteRenderer> _model;  // of a map
  Ref<Transform> _things;
  Ref<Aisle> _aisle;
  List<Ref<SpriteRenderer>> _backdrop;  // tiled to the right

  Shared<Enterprise::AssetLoader> _loader;
  int _cabinetCount = 0;

  FIELDS(Component, _catalog, _departments, _cabinet, _carrier, _idTag, _model, _things, _aisle, _backdrop)
};

}  // namespace Corvane::Showroom
