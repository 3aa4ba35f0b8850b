/*
 * Keeps the state of one tooth (dirt, food, cavities, sticker, destroyed or not) and changes it as
 * tools are applied. Initialize fills it at random, and the tool methods undo or add troubles step
 * by step, mostly reporting whether they had any effect. Destroying and replacing run through
 * PlayWithoutTools, which shuts out tools until the timeline has ended. UpdateOverlapState only
 * shows what a tool would do and changes none of the troubles. The grid of cavity spots is built
 * first, and all work on cavities relies on it.
 */
#include "game/screens/dentist/Tooth.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/media/timeline/ITimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/dentist/DentistTool.h"
#include "game/screens/dentist/ToothTroubles.h"

namespace Corvane::World {

void Tooth::DestroyChildren(Ref<Transform> root) {
  // Backwards, so that the indices still to come stay valid even if a child leaves the list at
  // once.
  for (int i = root->GetChildCount() - 1; i >= 0; --i) Destroy(root->GetChild(i)->GetOwner());
}

Vector4 Tooth::GetRotationMatrix(float degrees) {
  const float angle = degrees * DegreesToRadians;
  // The two rows of the matrix one after the other; 90 degrees give (0, -1, 1, 0).
  return {std::cos(angle), -std::sin(angle), std::sin(angle), std::cos(angle)};
}

// What it is

void Tooth::OnInit(Shared<SavedProp>) { BuildCavityGrid(); }

void Tooth::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, [this] { UpdateSortingOrder(); }));
  // Called directly as well, so that the order is right without waiting for the next change.
  UpdateSortingOrder();
}

void Tooth::UpdateSortingOrder() const {
  _sortingGroup->SetSortingOrder(GetProp()->GetOrderableComponent()->GetBaseSortingOrder());
}

void Tooth::SetParticleSystemsSortingOrder(int order) const { _particlesSortingGroup->SetSortingOrder(order); }

void Tooth::BuildCavityGrid() {
  const Vector2 size = _spawnArea->GetSize();
  const int rows = static_cast<int>(size.y / _cavityPlacementGridCellSize);
  const int columns = static_cast<int>(size.x / _cavityPlacementGridCellSize);
  // Guarantees at least one spot. GenerateCavities draws an index below the number of spots, and
  // FindSpot dereferences the nearest one, so neither could cope with an empty grid.
  if (rows < 1 || columns < 1) throw InvalidOperationError("The spawn area of a tooth has no room for a cavity.");

  const Vector2 corner = _spawnArea->GetOffset() - size / 2.0f;
  // The cells are stretched to fill the area. An area of 1 by 1.5 with a cell size of 0.4 has 2
  // columns and 3 rows, so each cell becomes 0.5 by 0.5, and about an offset of zero the first
  // centre is at (-0.25, -0.5).
  const Vector2 cell = size / Vector2(columns, rows);
  for (int column = 0; column < columns; ++column) {
    for (int row = 0; row < rows; ++row) {
      _cavitySpots.push_back({corner + cell * (Vector2(column, row) + 0.5f), nullptr});
    }
  }
}

void Tooth::Initialize(Ref<Sprite> tooth) {
  ShowTooth(tooth);
  // World angles, so that the tooth and its decorations are upright whatever rotation the row has
  // given the prop.
  _baseRenderer->GetTransform()->SetEulerAngles({});
  _decorationRoot->SetEulerAngles({});
  // Has to be set before ShowNewDirt, which ends by drawing the present intensity.
  _currentDirtIntensity = _dirtIntensity;
  ShowNewDirt(_dirtSprite);
  GenerateFood(Random::RangeInt(0, _maxFoodCount + 1), {});
  GenerateCavities();
}

void Tooth::GenerateFood(int amount, const ReadOnlyList<Ref<Sprite>>& sprites) {
  const Vector2 reach = _spawnArea->GetSize() / 2.0f;
  // Food that is already there counts towards the limit: with a maximum of 5 and 4 remains, a
  // request for 3 adds only 1.
  for (int missing = std::min(amount, _maxFoodCount - _foodRemains.Count()); missing > 0; --missing) {
    const Vector2 place =
        _spawnArea->GetOffset() + Vector2(Random::Range(-reach.x, reach.x), Random::Range(-reach.y, reach.y));
    const Ref<Food> food = Instantiate(_foodTemplate, _foodRoot);
    food->GetTransform()->SetPosition(_spawnArea->GetTransform()->TransformPoint(Vector3(place, 0)));
    food->GetTransform()->SetLocalEulerAngles({0, 0, Random::Range(0, 360)});
    food->Initialize(sprites);
    _foodRemains.Add(food);
  }
}

void Tooth::GenerateCavities() {
  for (int missing = Random::RangeInt(0, _maxCavityCount + 1); missing > 0; --missing) {
    // Starts at a random spot and walks on, wrapping round, to the first one without a hole; of 6
    // spots, a start at 4 tries 4, 5, 0, 1 and so on. If all are taken, nothing is added.
    const size_t start = Random::Below(static_cast<int>(_cavitySpots.size()));
    for (size_t i = 0; i < _cavitySpots.size(); ++i) {
      CavityGridItem& spot = _cavitySpots[(start + i) % _cavitySpots.size()];
      if (spot.Hole) continue;
      OpenCavity(spot);
      break;
    }
  }
}

bool Tooth::IsWell() const {
  const auto isOpen = [](const CavityGridItem& spot) { return spot.Hole && !spot.Hole->IsFilled(); };
  // The comparison with exactly 0 works because RemoveDirt clamps there. Filled holes do no harm,
  // and neither does a sticker, but a destroyed tooth is not well even when nothing is left on it.
  return !_destroyed && _currentDirtIntensity == 0 && _foodRemains.IsEmpty() &&
         std::ranges::none_of(_cavitySpots, isOpen);
}

Ref<Cavity> Tooth::OpenCavity(CavityGridItem& spot) {
  constexpr float MostLean = 30;  // degrees; each hole has a face

  // A spot has one hole at most. One that was filled is opened again and keeps its place and lean.
  if (!spot.Hole) {
    spot.Hole = Instantiate(_cavityTemplate, _cavityRoot);
    spot.Hole->GetTransform()->SetPosition(_spawnArea->GetTransform()->TransformPoint(Vector3(spot.LocalPosition, 0)));
    spot.Hole->GetTransform()->SetEulerAngles({0, 0, Random::Range(-MostLean, MostLean)});
  }
  spot.Hole->Open();
  return spot.Hole;
}

Tooth::CavityGridItem& Tooth::FindSpot(Vector2 worldPosition) {
  // Compared in the space of the spawn area, in which the spots are stored. The nearest spot is
  // taken whether or not it has a hole already.
  const Vector2 place = _spawnArea->GetTransform()->InverseTransformPoint(Vector3(worldPosition, 0));
  return *std::ranges::min_element(
      _cavitySpots, {}, [&](const CavityGridItem& spot) { return glm::distance(spot.LocalPosition, place); });
}

// Dirt

void Tooth::ShowNewDirt(Ref<Sprite> dirt) {
  static const PropertyId dirtRotationId = "_DirtRotation";
  static const PropertyId dissolveRotationId = "_DissolveRotation";
  _dirt = _dirtRenderer->GetPropertyBlock();
  _dirt.SetTexture(BaseProperties::SecondTexture, dirt->GetTexture());
  // A random offset and two random rotations let the same picture look different on every tooth.
  // They stay in _dirt, so brushing changes only the amount and the pattern does not jump.
  _dirt.SetVector(BaseProperties::SecondTextureTransform, {1, 1, Random::Value(), Random::Value()});
  _dirt.SetVector(dirtRotationId, GetRotationMatrix(Random::Range(0, 360)));
  _dirt.SetVector(dissolveRotationId, GetRotationMatrix(Random::Range(0, 360)));
  ShowDirt();
}

void Tooth::ShowDirt() {
  static const PropertyId dissolveAmountId = "_DissolveAmount";
  static const PropertyId softnessId = "_DissolveSoftness";
  const float softness = _dirtRenderer->GetSharedMaterial()->GetFloat(softnessId);
  // Runs from 0 to 1 + softness: with a softness of 0.2, full dirt gives 0, half of it 0.6 and
  // none 1.2. It divides by _dirtIntensity, which must therefore be above 0.
  _dirt.SetFloat(dissolveAmountId, (softness + 1) * Clamp01(1 - _currentDirtIntensity / _dirtIntensity));
  _dirtRenderer->SetPropertyBlock(_dirt);
}

void Tooth::RemoveDirt(const DentistTool& tool) {
  constexpr float PowerBrushSpeed = 5;  // of dirt a second
  constexpr float BrushSpeed = 0.2f;    // of dirt for each unit of way

  const bool isPowerBrush = tool.GetToolIdentifier() == ToolType::PowerBrush;
  // The power brush works by time, even when held still: 0.02 seconds remove 0.1. The plain brush
  // works by movement: 2 units remove 0.4, and standing still removes nothing.
  const float removed = isPowerBrush ? PowerBrushSpeed * Clock::GetDeltaTime() : BrushSpeed * tool.GetWay();
  const bool wasDirty = _currentDirtIntensity > 0;
  _currentDirtIntensity = std::max(0.0f, _currentDirtIntensity - removed);
  ShowDirt();
  // Plays only in the step that takes away the last dirt, not while a brush goes on over a clean
  // tooth.
  if (wasDirty && _currentDirtIntensity == 0) _toothCleanTimeline->PlayFromStart();
}

bool Tooth::AddDirt(const DentistTool& tool) {
  constexpr int FoodRemains = 3;

  if (_destroyed) return false;
  _currentDirtIntensity = _dirtIntensity;
  ShowNewDirt(tool.GetDirtSprite());
  _toothCleanTimeline->Stop();  // it may still be smiling
  _toothDirtyTimeline->PlayFromStart();
  GenerateFood(FoodRemains, tool.GetFoodSprites());
  return true;
}

void Tooth::RemoveFoodAndDirt(bool playCleanAnimation) {
  // The objects and the list go together, as IsWell and the limit in GenerateFood go by the list
  // alone.
  DestroyChildren(_foodRoot);
  _foodRemains.Clear();
  _currentDirtIntensity = 0;
  ShowDirt();
  if (playCleanAnimation) _toothCleanTimeline->PlayFromStart();
}

// Food and holes

bool Tooth::RemoveFood(const DentistTool& tool) {
  const auto work = [&](Ref<Food> food) {
    // TryRemove is given the time of this frame and reports when the piece is gone; until then it
    // stays in the list and keeps the tooth from being well.
    if (food->TryRemove(Clock::GetDeltaTime())) _foodRemains.Remove(food);
  };

  const auto* floss = dynamic_cast<const WaterFlossTool*>(&tool);
  if (!floss) {
    const Vector2 tip = tool.GetSensor()->GetTransform()->GetPosition();
    bool hasWorked = false;
    // Backwards, because work may take the current piece out of the list.
    for (Ref<Food> food : _foodRemains.Backwards()) {
      if (!food->GetInteractionCollider()->Contains(tip)) continue;
      hasWorked = true;
      work(food);
    }
    return hasWorked;
  }

  // The jet hits the nearest one only.
  const Vector2 begin = floss->GetWaterStreamBeginPosition();
  Ref<Food> nearest;
  Vector2 nearestPoint;
  for (Ref<Food> food : _foodRemains) {
    if (food->GetInteractionCollider()->DistanceTo(*tool.GetSensor()) > 0) continue;
    const Vector2 point = food->GetInteractionCollider()->ClosestPoint(begin);
    // Compares the points at which the jet would meet the food, not the centres. At equal distance
    // the piece found first is kept.
    if (nearest && glm::distance(point, begin) >= glm::distance(nearestPoint, begin)) continue;
    nearest = food;
    nearestPoint = point;
  }
  if (nearest && !_destroyed) {
    work(nearest);
    floss->SetWaterHitPosition(nearestPoint);
  }
  // The jet counts as in use on any tooth that it touches, even one without food.
  return true;
}

bool Tooth::TryFillCavity(const DentistTool& tool) {
  // On release the tool is no longer dragged, so letting go fills nothing. While it is held, all
  // open holes that it touches fill at the same time.
  if (!tool.IsDragging()) return false;
  bool hasFilled = false;
  for (const CavityGridItem& spot : _cavitySpots) {
    if (!spot.Hole || spot.Hole->IsFilled()) continue;
    if (spot.Hole->GetInteractionCollider()->DistanceTo(*tool.GetSensor()) > 0) continue;
    spot.Hole->Fill(Clock::GetDeltaTime());
    hasFilled = true;
  }
  return hasFilled;
}

bool Tooth::TryAddCavity(const DentistTool& tool) {
  if (_destroyed) return false;
  OpenCavity(FindSpot(tool.GetToolCenterPosition()))->PlaySpawnAnimation();
  return true;
}

// A new tooth for the old

bool Tooth::TryDestroyTooth() {
  if (_destroyed) return false;
  // Set at once, so the tooth stops being well and takes no second charge, while food, holes and
  // sticker stay to be seen until the timeline has ended.
  _destroyed = true;
  PlayWithoutTools(_toothDestroyTimeline, [this] { ForceCleanState(); });
  return true;
}

bool Tooth::ReplaceTooth(const DentistTool& tool) {
  ShowTooth(tool.GetRendererSprite());
  // Local angles, unlike in Initialize: the new tooth turns with its row, so a rotation of 180
  // degrees there puts it upside down.
  _baseRenderer->GetTransform()->SetLocalEulerAngles({});
  _destroyed = false;
  // Done before the animation, since the new tooth is shown at once and must not carry the
  // troubles of the old one. A tooth that is not destroyed can be replaced too.
  ForceCleanState();
  PlayWithoutTools(_toothReplacementTimeline);
  return true;
}

void Tooth::ShowTooth(Ref<Sprite> sprite) const {
  _baseRenderer->SetSprite(sprite);
  _mask->SetSprite(sprite);
  _dirtRenderer->SetSprite(sprite);
}

void Tooth::PlayWithoutTools(Ref<TimelineDirectorHelper> timeline, std::function<void()> onCompleted) {
  _allowTools = false;
  // A tool in another hand may be gone before the tooth listens again, and what ends later would bring back its old
  // size.
  for (const auto& other : {_toothDangerTimeline, _toothWobbleTimeline, _toothReplacementCandidateTimeline,
                            _toothCleanTimeline, _toothDirtyTimeline}) {
    other->Stop();
  }
  timeline->PlayFromStart();
  _toolsBack = timeline->RegisterPlayerCompletedHandler([this, onCompleted](const Shared<ITimelineDirector>&) {
    // Runs before tools are allowed again, so that none can work on a tooth that is still to be
    // cleared.
    if (onCompleted) onCompleted();
    _allowTools = true;
  });
}

void Tooth::ForceCleanState() {
  DestroyChildren(_cavityRoot);
  SetDecoration(nullptr);
  RemoveFoodAndDirt(/*playCleanAnimation=*/false);
}

// What sticks on it

void Tooth::SetDecoration(Ref<DentistTool> tool) {
  // Stops listening to the former sticker first; otherwise picking that one up later would make
  // the tooth forget the new one.
  _decorationPickedUp = {};
  // Putting the same sticker on again must not destroy it, hence the comparison.
  if (_activeDecorationTool && _activeDecorationTool != tool) _activeDecorationTool->Destroy(/*animated=*/false);
  _activeDecorationTool = tool;
  if (!tool) return;

  // Once it is picked up, the sticker no longer belongs to this tooth, which could otherwise
  // destroy it in the hand or on another tooth.
  _decorationPickedUp = tool->OnToolPickedUp.Add(this, [this] { _activeDecorationTool = nullptr; });
  const bool followsRow = tool->GetToolIdentifier() == ToolType::Braces;
  // Braces follow the line of the row: a tangent that rises as much as it runs gives 45 degrees.
  // Everything else stands upright in the world.
  const float angle = followsRow ? SignedAngle({1, 0}, Vector2(_placementTangent)) : 0;
  const Ref<Transform> transform = tool->GetProp()->GetTransform();
  transform->SetParent(_decorationRoot);
  transform->SetLocalPosition({});
  transform->SetEulerAngles({0, 0, angle});
}

void Tooth::UpdateOverlapState(const DentistTool& tool, bool isOverlapping) {
  if (!_allowTools) return;
  switch (tool.GetToolIdentifier()) {
    case ToolType::Worm:
    case ToolType::Dirt:
      return Play(_toothDangerTimeline, isOverlapping && !_destroyed);
    case ToolType::Dynamite:
      return Play(_toothWobbleTimeline, isOverlapping && !_destroyed);
    case ToolType::ToothReplacement:
      _toothReplacingRenderer->SetSprite(tool.GetRendererSprite());
      // Offered to a destroyed tooth as well, since a gap can be filled, whereas the threats above
      // make sense only for a tooth that is still there.
      return Play(_toothReplacementCandidateTimeline, isOverlapping);
    default:
      return;
  }
}

void Tooth::Play(Ref<TimelineDirectorHelper> timeline, bool isOn) {
  // Called in every frame of an overlap, so a running timeline must go on; starting it anew each
  // time would hold it at its beginning.
  isOn ? timeline->PlayFromStartIfStopped() : timeline->Stop();
}

REGISTER(Tooth)

}  // namespace Corvane::World
