// Tries every piece that the builder offers, in its own pictures: a new one is tried by being there.

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Format.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/Pictures.h"

namespace Testing::OfferedPiecesTest {

/// Shows one piece after the other alone in the middle of a room.
class Showroom : public PlayRoom {
 public:
  const StillCamera Film{/*pixelsPerUnit=*/20};

  Showroom() { AddDropOffPoints(); }

  static List<Ref<PropCatalogEntry>> GetPieces() {
    const Ref<CatalogIndex> index = CatalogIndex::Instance();
    const auto groups = index->GetBuilder().GetPropGroupCatalog();
    List<Ref<PropCatalogEntry>> pieces = index->GetPropCatalog()->GetEntries().Clone();
    pieces.RemoveAll([&](const Ref<PropCatalogEntry>& entry) { return !groups->Offers(entry); });
    REQUIRE(!pieces.IsEmpty());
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

  Ref<SceneObject> FindTouched(Vector2 place) const {
    return GetTouchManager()->FindTouchedObject(GetTouchManager()->GetCamera()->WorldToScreenPoint(place));
  }
  /// Whether a finger there would lift the piece, or something that belongs to it.
  bool IsLiftedAt(Vector2 place, Prop piece) const {
    const Ref<SceneObject> touched = FindTouched(place);
    const Ref<MovableComponent> movable = touched ? touched->GetComponent<MovableComponent>() : nullptr;
    return movable && movable->IsEnabled() && touched->GetTransform()->IsChildOf(piece->GetTransform());
  }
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
  constexpr int mostWhereItMovesOn = 20;  // also the parting of whoever lies the other way round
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
    const Pixels picture = room.Film.Take();
    room.Session->SetBuilderModeActive(true);
    std::optional<Bounds> missed;
    for (int y = 0; y < picture.Height; y += 4) {
      for (int x = 0; x < picture.Width; x += 4) {
        if (!IsInside(picture, x, y, 3) || room.IsLiftedAt(room.Film.ToWorld(x, y), piece)) continue;
        const Vector3 miss(room.Film.ToWorld(x, y) - PlaceOf(piece), 0);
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

/// Where people may rest on it, as on a sofa, in a bath or at a drum kit.
List<Ref<PropParent>> GetSeats(Prop piece) {
  List<Ref<PropParent>> seats;
  for (const Ref<PropParent>& surface : piece->GetTags().GetPropParents()) {
    const ParentVisualType type = surface->GetVisualType();
    if (type != ParentVisualType::Default && type != ParentVisualType::Hanger) seats.Add(surface);
  }
  return seats;
}

/// Lets somebody down there, as a finger would: a grown-up, or else a baby.
Prop Seat(Showroom& room, Ref<PropParent> seat) {
  for (const char* id : {"Amos", "Bibi"}) {
    const Prop person = PutCharacter(room, id, {-7, 0});
    const int finger = room.Press(person);
    Wait(0.4);
    room.CarryOn(finger, person, Vector2(seat->GetTransform()->GetPosition()) + Vector2(0, 0.2f));
    room.Lift(finger);
    Wait(1.5);
    if (person->GetParentProp() == seat->GetProp()) return person;
    room.Remove(person);
  }
  FAIL("Nobody can sit on ", seat->GetName());
  return nullptr;
}

/// How it looks half a second into a pose, and a little earlier.
struct Look {
  Pixels Earlier, Picture;

  explicit Look(const Showroom& room) {
    Random::Seed(1);
    Wait(0.4);
    Earlier = room.Film.Take();
    Wait(0.1);
    Picture = room.Film.Take();
  }

  bool IsMirrorImageOf(const Look& other) const { return ShowsTheSame(other.Picture, other.Earlier, Picture, true); }
};

/// The next visit to a piece, and to whoever is on it.
Prop ComeBack(Showroom& room, Prop piece) {
  const std::string id = *piece->GetId();
  Prop person;
  for (const Prop& prop : piece->GetChildren()) person = prop->GetCharacterPropComponent() ? prop : person;
  if (!person) {
    room.Reopen();
    return room.Find(id);
  }

  const std::string personId = *person->GetId();
  const auto record = FromJson<Shared<SavedProp>>(ToJson(person->Save()));
  const int seat = piece->GetTags().GetPropParents().IndexOf(person->GetParentSurface());
  room.Remove(person);
  room.Reopen();
  const Prop again = room.Find(id), restored = room.GetLifeTime()->LoadProp(personId, record);
  Random::Seed(1);
  again->GetTags().GetPropParents()[seat]->ForceAddChildWithoutFalling(restored);
  restored->GetTransform()->SetLocalPosition(record->LocalPosition);
  return again;
}

TEST("a piece that is mirrored is its own mirror image, also with somebody on it and at the next visit") {
  Showroom room;
  for (const Ref<PropCatalogEntry>& entry : room.GetPieces()) {
    Prop piece = room.Show(entry);
    for (const bool isTaken : {false, true}) {
      if (piece->IsMirroringDisabled() || (isTaken && GetSeats(piece).IsEmpty())) continue;
      INFO(*entry->GetId(), std::string(isTaken ? " with somebody" : ""));
      if (isTaken) Seat(room, GetSeats(piece).First());
      piece = ComeBack(room, piece);
      const Look before(room);
      Random::Seed(1);  // a baby gets one of several blankets
      piece->MirrorProp(false);
      CHECK(Look(room).IsMirrorImageOf(before));
      piece = ComeBack(room, piece);
      CHECK_MESSAGE(Look(room).IsMirrorImageOf(before), "at the next visit");
    }
    for (const Prop& left : room.Map->GetChildren().Clone()) room.Remove(left);
  }
}

/// All that is switched on in it, the states of its parts, what rests there in which size, and what is heard.
std::vector<std::string> Describe(Prop piece) {
  std::vector<std::string> all;
  for (const Ref<Component>& part : piece->GetComponentsInChildren<Component>()) {
    if (!part->IsEnabled()) continue;
    std::string text = part->GetName() + " " + part->GetType().GetName();
    if (const auto machine = part.As<StateMachineComponent>()) text += " " + machine->GetCurrentStateName();
    if (const auto lamp = part.As<LightingElementTag>(); lamp && lamp->IsLightEmitter()) text += " shines";
    if (const auto prop = part.As<PropComponent>())
      text +=
          Format(" on {0}, {1:F1} large", prop->GetParentSurface()->GetName(), prop->GetTransform()->GetWorldScale().y);
    all.push_back(text);
  }
  for (const Ref<AudioSource>& source : Scene::FindComponents<AudioSource>()) {
    if (!source->IsPlaying()) continue;
    const std::string& clip = source->GetClip()->GetName();  // of those of a sound, chance takes one
    all.push_back("sounds " + clip.substr(0, clip.find_last_not_of("-0123456789") + 1));
  }
  std::ranges::sort(all);
  return all;
}

/// What it is like at first, after a tap on each of its parts, and with somebody on each seat.
std::vector<std::vector<std::string>> TryOut(Showroom& room, Prop piece) {
  std::vector<std::vector<std::string>> all = {Describe(piece)};
  std::vector<Ref<SceneObject>> tapped;
  for (const Ref<Collider>& part : piece->GetComponentsInChildren<Collider>()) {
    const Vector2 middle = part ? Vector2(part->GetBounds().Center) : Vector2();
    const Ref<SceneObject> touched = part ? room.FindTouched(middle) : nullptr;
    if (!touched || !touched->GetTransform()->IsChildOf(piece->GetTransform())) continue;
    if (std::ranges::find(tapped, touched) != tapped.end()) continue;
    tapped.push_back(touched);
    Random::Seed(tapped.size());
    room.Tap(middle);
    Wait(0.3);
    all.push_back(Describe(piece));
  }
  for (const Ref<PropParent>& seat : GetSeats(piece)) {
    const Prop amos = Seat(room, seat);
    all.push_back(Describe(piece));
    room.Remove(amos);
  }
  return all;
}

TEST("a piece has and does at once what it has and does at the next visit") {
  Showroom room;
  for (const Ref<PropCatalogEntry>& entry : room.GetPieces()) {
    INFO(*entry->GetId());
    Prop piece = room.Show(entry);
    const Pixels earlier = room.Film.Take();
    Wait(0.7);
    const Pixels picture = room.Film.Take();
    const std::string saved = room.Save();
    const auto atOnce = TryOut(room, piece);

    room.Reopen(saved);
    piece = room.Find(*entry->GetId());
    Wait(0.5);
    CHECK(ShowsTheSame(picture, earlier, room.Film.Take(), false));
    const auto later = TryOut(room, piece);
    REQUIRE(later.size() == atOnce.size());
    for (size_t i = 0; i < later.size(); ++i) {
      std::vector<std::string> differences;
      std::ranges::set_symmetric_difference(atOnce[i], later[i], std::back_inserter(differences));
      for (const std::string& difference : differences) FAIL_CHECK("Step ", i, ": ", difference);
    }
    for (const Prop& left : room.Map->GetChildren().Clone()) room.Remove(left);
  }
}

}  // namespace Testing::OfferedPiecesTest
