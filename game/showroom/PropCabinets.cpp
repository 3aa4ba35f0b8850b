/*
 * Sorts the catalog's props into departments, builds as many cabinets as each needs, and stands
 * every sorted prop on a board as a toy that can be dragged. Started walks the departments in
 * their order, and each takes its props out of a shared remainder, so no entry is shown twice. The
 * cabinet count runs on across departments and places the next cabinet. The room is fitted last,
 * because its length and the toys' area depend on the final count.
 */
#include "game/showroom/PropCabinets.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/data/props/PropCatalog.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/showroom/Aisle.h"
#include "game/showroom/BundleYard.h"
#include "game/showroom/Toy.h"

namespace Corvane::Showroom {
namespace {

// In units.
constexpr float CabinetDistance = 7.5f;
constexpr float CabinetHeadroom = 1.62f;
constexpr float CabinetAirBetweenProps = 0.12f;
constexpr float CabinetSmallestProp = 0.6f;  // of its shorter side, for a finger to take it

}  // namespace

bool PropDepartment::Takes(Ref<World::PropCatalogEntry> entry) const {
  // Root entries go to departments for maps and all others to the rest, even where the label is
  // None.
  if (entry->IsRoot() != _isForMaps) return false;
  return _label == World::PropLabel::None || entry->GetLabels().Contains(_label, World::LabelsListType::All);
}

void PropCabinets::Started() {
  _loader = MakeShared<Enterprise::AssetLoader>(GetComponentInParent<BundleYard>()->GetManager());
  _catalog->Initialize();

  // Entries are removed from a copy, so the catalog stays whole. What no department takes is not
  // shown.
  const Entries left = _catalog->GetEntries().Clone();
  for (const PropDepartment& department : _departments) {
    Entries taken;
    // Walks a second copy, because left shrinks during the loop.
    for (const Ref<World::PropCatalogEntry>& entry : left.Clone()) {
      if (department.Takes(entry) && left.Remove(entry)) taken.Add(entry);
    }
    FillDepartment(department, taken);
  }
  FitRoom();
}

void PropCabinets::Destroyed() {
  if (_loader) _loader->Dispose();
}

void PropCabinets::FillDepartment(const PropDepartment& department, const Entries& entries) {
  List<Ref<Transform>> boards;
  // Ten props at 3 per board, with 3 boards per cabinet, need two cabinets: 9 places are too few,
  // 18 are enough. The maximum with 1 keeps a setting of 0 from looping forever, and the cabinet
  // template needs at least one board for the same reason.
  while (boards.Count() * std::max(department._propsPerBoard, 1) < entries.Count()) {
    boards.AddRange(AddCabinet(department));
  }

  int next = 0;
  for (int i = 0; i < boards.Count(); ++i) {
    // Spreads the rest evenly over the boards still to fill: ten props on six boards stand as 1,
    // 1, 2, 2, 2, 2.
    const int count = (entries.Count() - next) / (boards.Count() - i);
    const Bounds board = boards[i]->RequireComponent<Collider>()->GetBounds();
    for (int place = 0; place < count; ++place) {
      const float width = board.GetSize().x / count;
      // Each foot stands in the middle of its compartment, on the board's upper edge. Three props
      // on a board 6 wide stand 1, 3 and 5 from its left end.
      const Vector3 foot(board.GetMin().x + (place + 0.5f) * width, board.GetMax().y, 0);
      Exhibit(entries[next++], foot, width, department._scale);
    }
  }
}

List<Ref<Transform>> PropCabinets::AddCabinet(const PropDepartment& department) {
  const Ref<Transform> cabinet = Instantiate(_cabinet, GetTransform());
  cabinet->SetLocalPosition({CabinetDistance * _cabinetCount++, 0, 0});
  for (const Ref<SpriteRenderer>& painted : cabinet->Find("Paint")->GetComponentsInChildren<SpriteRenderer>()) {
    painted->SetColor(department._color);
  }
  cabinet->Find("Title")->RequireComponent<Label>()->SetText(department._title);
  return cabinet->Find("Boards")->GetChildren();
}

void PropCabinets::Exhibit(Ref<World::PropCatalogEntry> entry, Vector3 place, float width, float usualScale) {
  const Ref<Transform> prop = MakeProp(entry);
  const Vector2 size = prop->RequireComponent<BoxCollider>()->GetSize();
  const float wanted = std::max(usualScale, CabinetSmallestProp / std::min(size.x, size.y));
  // Fitting the compartment wins over the smallest size. A prop of 2 by 0.5 in a width of 2,
  // usually at scale 1, wants 1.2 for a short side of 0.6, but gets 1.88 / 2 = 0.94.
  const float scale = std::min({wanted, (width - CabinetAirBetweenProps) / size.x, CabinetHeadroom / size.y});

  // Stays asleep until name, place, scale and prop are set, because Toy::Started measures the prop
  // and looks up its saved place by the object's path.
  const Ref<Toy> toy = InstantiateAsleep(_carrier, _things);
  toy->GetOwner()->SetName(*entry->GetId());
  toy->GetTransform()->SetPosition(place);
  toy->GetTransform()->SetLocalScale(Vector3(scale));
  toy->SetProp(prop);
  toy->GetOwner()->Wake();

  // The tag hangs on the cabinets' own transform, so it stays behind when the toy is dragged away.
  Instantiate(_idTag, GetTransform(), place)->GetComponentInChildren<Label>()->SetText(*entry->GetId());
}

Ref<Transform> PropCabinets::MakeProp(Ref<World::PropCatalogEntry> entry) const {
  if (!entry->IsRoot()) {
    const Ref<SceneObject> prop = Instantiate(_loader->Load<SceneObject>(entry->GetPrefabReference()));
    prop->SetName("Picture");
    return prop->GetTransform();
  }

  const AssetReference building = entry->GetBuildingSpriteReference();
  const Ref<Sprite> sprite =
      _loader->Load<Sprite>(building.RuntimeKeyIsValid() ? building : entry->GetCustomUiPreviewSpriteReference());
  const Ref<SpriteRenderer> model = Instantiate(_model);
  model->SetSprite(sprite);
  model->RequireComponent<BoxCollider>()->SetSize(sprite->GetSize());
  // Moves the box from the pivot to the middle of the picture. A sprite of 4 by 2 with its pivot
  // at the bottom centre gets an offset of (0, 1).
  model->RequireComponent<BoxCollider>()->SetOffset((0.5f - sprite->GetPivot()) * sprite->GetSize());
  return model->GetTransform();
}

void PropCabinets::FitRoom() {
  // The view shows two cabinets.
  const float length = CabinetDistance * std::max(_cabinetCount - 2, 0);
  _aisle->SetLength(length);
  // Adds to the present size, so a second call would lengthen the backdrop again. Five cabinets
  // add 22.5 units.
  for (const Ref<SpriteRenderer>& piece : _backdrop) piece->SetSize(piece->GetSize() + Vector2(length, 0));
  for (const Ref<Toy>& toy : _things->GetComponentsInChildren<Toy>()) toy->SetArea({-8, -4.6f, 16 + length, 8.2f});
}

REGISTER(PropDepartment)
REGISTER(PropCabinets)

}  // namespace Corvane::Showroom
