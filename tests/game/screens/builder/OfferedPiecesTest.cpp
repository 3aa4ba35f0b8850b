// Tries every piece that the builder offers, in its own pictures: a new one is tried by being there.

#include "engine/graphics/Renderer.h"
#include "game/Gameplay/Tags/States/StateMachineComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"

namespace Testing::OfferedPiecesTest {

/// Shows one piece after the other alone in the middle of a room.
class Showroom : public PlayRoom {
 public:
  static constexpr int PixelsPerUnit = 20;

  Showroom() {
    AddDropOffPoints();
    _film = RenderTexture::Create(17 * PixelsPerUnit, static_cast<int>(9.6f * PixelsPerUnit));
    _filming = SceneObject::Create("Filming")->AddComponent<Camera>();
    _filming->SetBackgroundColor(Color(0, 0, 0, 0));
    _filming->SetTargetTexture(_film);
    _filming->SetEnabled(false);
  }

  static List<Ref<PropCatalogEntry>> GetPieces() {
    const Ref<CatalogIndex> index = CatalogIndex::Instance();
    const auto groups = index->GetBuilder().GetPropGroupCatalog();
    List<Ref<PropCatalogEntry>> pieces = index->GetPropCatalog()->GetEntries().Clone();
    pieces.RemoveAll([&](const Ref<PropCatalogEntry>& entry) { return !groups->Offers(entry); });
    return pieces;
  }

  Prop Show(Ref<PropCatalogEntry> entry) {
    const Prop piece = GetLifeTime()->Spawn(entry, false, nullptr, PropSpawnSource::Builder);
    Session->GetGroundSurface()->ForceAddChildWithoutFalling(piece);
    const auto bounds = piece->GetOrderableComponent()->GetBackFaceRenderers().First()->FindBounds();
    piece->GetTransform()->SetPosition({0, piece->GetTransform()->GetPosition().y - bounds->Center.y, 0});
    Wait(0.5);
    return piece;
  }
  void Remove(Prop piece) {
    GetLifeTime()->Despawn(piece);
    Step();
  }

  Pixels Film() const {
    _filming->Render();
    return _film->ReadPixels();
  }
  Vector2 ToWorld(int x, int y) const { return _filming->ScreenToWorldPoint(Vector2(x + 0.5f, y + 0.5f)); }

  /// Whether a finger there would lift the piece, or something that belongs to it.
  bool IsLiftedAt(Vector2 place, Prop piece) const {
    const Ref<SceneObject> touched =
        GetTouchManager()->FindTouchedObject(GetTouchManager()->GetCamera()->WorldToScreenPoint(place));
    const Ref<MovableComponent> movable = touched ? touched->GetComponent<MovableComponent>() : nullptr;
    return movable && movable->IsEnabled() && touched->GetTransform()->IsChildOf(piece->GetTransform());
  }

 private:
  Ref<RenderTexture> _film;
  Ref<Camera> _filming;
};

/// Whether all within so many pixels is there: a finger is no needle.
bool IsInside(const Pixels& picture, int x, int y, int margin) {
  for (int nearY = y - margin; nearY <= y + margin; ++nearY) {
    for (int nearX = x - margin; nearX <= x + margin; ++nearX) {
      if (nearX < 0 || nearY < 0 || nearX >= picture.Width || nearY >= picture.Height) return false;
      if (picture.Get(nearX, nearY).A < 0.95f) return false;
    }
  }
  return true;
}

/// Whether the colour, or one between its neighbours', is at that place or beside it.
bool HasColorNear(const Pixels& picture, int x, int y, Color color) {
  constexpr float tolerance = 0.12f;
  Vector4 low(1), high(0);
  for (int nearY = std::max(0, y - 1); nearY <= std::min(picture.Height - 1, y + 1); ++nearY) {
    for (int nearX = std::max(0, x - 1); nearX <= std::min(picture.Width - 1, x + 1); ++nearX) {
      const Color near = picture.Get(nearX, nearY);
      const Vector4 seen = Vector4(near.R, near.G, near.B, 1) * near.A;
      low = glm::min(low, seen);
      high = glm::max(high, seen);
    }
  }
  const Vector4 wanted = Vector4(color.R, color.G, color.B, 1) * color.A;
  return glm::all(glm::greaterThanEqual(wanted, low - tolerance)) &&
         glm::all(glm::lessThanEqual(wanted, high + tolerance));
}

/// Whether the next picture shows the same, but for what had moved by itself.
bool ShowsTheSame(const Pixels& picture, const Pixels& earlier, const Pixels& next, bool isMirrored) {
  constexpr int mostWhereItMovesOn = 4;
  int changes = 0;
  for (int y = 0; y < picture.Height; ++y) {
    for (int x = 0; x < picture.Width; ++x) {
      const Color color = picture.Get(x, y);
      const int nextX = isMirrored ? picture.Width - 1 - x : x;
      if (HasColorNear(earlier, x, y, color) && !HasColorNear(next, nextX, y, color)) ++changes;
    }
  }
  if (changes > mostWhereItMovesOn) MESSAGE(changes, " points differ");
  return changes <= mostWhereItMovesOn;
}

TEST("whoever furnishes lifts a piece by whatever of it can be seen") {
  Showroom room;
  for (const Ref<PropCatalogEntry>& entry : room.GetPieces()) {
    const Prop piece = room.Show(entry);
    const Pixels picture = room.Film();
    room.Session->SetBuilderModeActive(true);
    std::optional<Bounds> missed;
    for (int y = 0; y < picture.Height; y += 4) {
      for (int x = 0; x < picture.Width; x += 4) {
        if (!IsInside(picture, x, y, 3) || room.IsLiftedAt(room.ToWorld(x, y), piece)) continue;
        const Vector3 miss(room.ToWorld(x, y) - PlaceOf(piece), 0);
        if (!missed) missed = Bounds(miss, Vector3());
        missed->Encapsulate(miss);
      }
    }
    if (missed) {
      FAIL_CHECK(*entry->GetId(), " can't be lifted between ", missed->GetMin().x, ", ", missed->GetMin().y, " and ",
                 missed->GetMax().x, ", ", missed->GetMax().y);
    }
    room.Session->SetBuilderModeActive(false);
    room.Remove(piece);
  }
}

TEST("a piece that is mirrored is its own mirror image, also at the next visit") {
  Showroom room;
  for (const Ref<PropCatalogEntry>& entry : room.GetPieces()) {
    Prop piece = room.Show(entry);
    if (!piece->IsMirroringDisabled()) {
      const Pixels earlier = room.Film();
      Wait(0.7);
      const Pixels picture = room.Film();
      piece->MirrorProp(false);
      Step(2);
      CHECK_MESSAGE(ShowsTheSame(picture, earlier, room.Film(), true), *entry->GetId());
      room.Reopen();
      piece = room.Find(*entry->GetId());
      Wait(0.5);
      CHECK_MESSAGE(ShowsTheSame(picture, earlier, room.Film(), true), *entry->GetId(), " at the next visit");
    }
    room.Remove(piece);
  }
}

/// What is on it or in it, and the states of its parts.
std::string Describe(Prop piece) {
  std::vector<std::string> parts;
  for (const Prop& prop : piece->GetComponentsInChildren<PropComponent>(Inactive::Include))
    parts.push_back(*prop->GetId());
  for (const auto& machine : piece->GetComponentsInChildren<StateMachineComponent>(Inactive::Include))
    parts.push_back(machine->GetName() + ":" + machine->GetCurrentStateName());
  std::ranges::sort(parts);
  std::string all;
  for (const std::string& part : parts) all += part + " ";
  return all;
}

TEST("a piece has and does at once what it has and does at the next visit") {
  Showroom room;
  for (const Ref<PropCatalogEntry>& entry : room.GetPieces()) {
    INFO(*entry->GetId());
    Prop piece = room.Show(entry);
    const Pixels earlier = room.Film();
    Wait(0.7);
    const Pixels picture = room.Film();
    const std::string saved = room.Save();
    const std::string before = Describe(piece);
    room.Tap(piece);
    Wait(0.3);
    const std::string after = Describe(piece);

    room.Reopen(saved);
    piece = room.Find(*entry->GetId());
    Wait(0.5);
    CHECK(ShowsTheSame(picture, earlier, room.Film(), false));
    CHECK(Describe(piece) == before);
    room.Tap(piece);
    Wait(0.3);
    CHECK(Describe(piece) == after);
    for (const Prop& left : room.Map->GetChildren().Clone()) room.Remove(left);
  }
}

}  // namespace Testing::OfferedPiecesTest
