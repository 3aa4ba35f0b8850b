#pragma once

#include "engine/graphics/PropertyBlock.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class BoxCollider;
class Collider;
class SortingGroup;
class Sprite;
class SpriteMask;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class Cavity;
class DentistTool;
class Food;
class TimelineDirectorHelper;

/// A tooth, with its dirt, food and holes, and one thing that sticks on it. The tools decide when they work on it, the
/// tooth what they do. Nothing of it is saved.
class Tooth : public PropTag {
 public:
  /// False while it flies out, or a new one comes.
  bool AllowsTools() const { return _allowTools; }
  /// A gap, which takes only a new tooth.
  bool IsDestroyed() const { return _destroyed; }
  /// There, clean, and without an open hole.
  bool IsWell() const;
  Ref<Collider> GetToothInteractableArea() const { return _toothInteractableArea; }
  /// The direction of the row, here.
  void SetPlacementTangent(Vector3 tangent) { _placementTangent = tangent; }
  void SetParticleSystemsSortingOrder(int order) const;

  /// In its place, and dirty all over, with food and holes by chance. Its own picture is drawn as it stands there; all
  /// that comes later, and its gap, as for the upper row.
  void Initialize(Ref<Sprite> tooth);

  // What the tools do. Each tells whether it had anything to do.

  bool RemoveFood(const DentistTool& tool);
  void RemoveDirt(const DentistTool& tool);
  bool TryFillCavity(const DentistTool& tool);
  bool TryAddCavity(const DentistTool& tool);
  bool TryDestroyTooth();
  bool ReplaceTooth(const DentistTool& tool);
  bool AddDirt(const DentistTool& tool);
  /// Its holes and what sticks on it stay.
  void RemoveFoodAndDirt(bool playCleanAnimation);
  /// In place of what sticks there now. None takes that off.
  void SetDecoration(Ref<DentistTool> tool);

  /// Shows what a tool would do, while it is held there.
  void UpdateOverlapState(const DentistTool& tool, bool isOverlapping);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { SetDecoration(nullptr); }

 private:
  struct CavityGridItem {
    Vector2 LocalPosition;  // in the spawn area
    Ref<Cavity> Hole;
  };

  void BuildCavityGrid();
  void GenerateFood(int amount, const ReadOnlyList<Ref<Sprite>>& sprites);
  void GenerateCavities();
  Ref<Cavity> OpenCavity(CavityGridItem& spot);
  CavityGridItem& FindSpot(Vector2 worldPosition);

  void ShowTooth(Ref<Sprite> sprite) const;
  void ShowNewDirt(Ref<Sprite> dirt);
  void ShowDirt();
  void ForceCleanState();
  void UpdateSortingOrder() const;
  static void DestroyChildren(Ref<Transform> root);
  static Vector4 GetRotationMatrix(float degrees);
  static void Play(Ref<TimelineDirectorHelper> timeline, bool isOn);
  /// No tool counts until it has ended.
  void PlayWithoutTools(Ref<TimelineDirectorHelper> timeline, std::function<void()> onCompleted = nullptr);

  Ref<Collider> _toothInteractableArea;
  Ref<BoxCollider> _spawnArea;
  Ref<SortingGroup> _sortingGroup;
  Ref<SortingGroup> _particlesSortingGroup;
  Ref<Cavity> _cavityTemplate;
  Ref<Food> _foodTemplate;
  Ref<SpriteRenderer> _baseRenderer;
  Ref<SpriteMask> _mask;              // cuts what lies on the tooth
  Ref<SpriteRenderer> _dirtRenderer;  // of the same shape
  Ref<Sprite> _dirtSprite;
  Ref<SpriteRenderer> _toothReplacingRenderer;
  Ref<Transform> _cavityRoot;
  Ref<Transform> _foodRoot;
  Ref<Transform> _decorationRoot;  // upright in both rows
  int _maxFoodCount = 3;
  int _maxCavityCount = 2;
  float _dirtIntensity = 10;
  float _cavityPlacementGridCellSize = 0.01f;
  Ref<TimelineDirectorHelper> _toothDestroyTimeline;
  Ref<TimelineDirectorHelper> _toothWobbleTimeline;
  Ref<TimelineDirectorHelper> _toothDangerTimeline;
  Ref<TimelineDirectorHelper> _toothReplacementTimeline;
  Ref<TimelineDirectorHelper> _toothCleanTimeline;
  Ref<TimelineDirectorHelper> _toothDirtyTimeline;
  Ref<TimelineDirectorHelper> _toothReplacementCandidateTimeline;

  bool _destroyed = false;
  bool _allowTools = true;
  float _currentDirtIntensity = 0;
  PropertyBlock _dirt;
  Vector3 _placementTangent;
  std::vector<CavityGridItem> _cavitySpots;  // column by column, each from below
  List<Ref<Food>> _foodRemains;
  Ref<DentistTool> _activeDecorationTool;
  Connection _decorationPickedUp;
  Connection _toolsBack;

  FIELDS(PropTag, _toothInteractableArea, _spawnArea, _sortingGroup, _particlesSortingGroup, _cavityTemplate,
         _foodTemplate, _baseRenderer, _mask, _dirtRenderer, _dirtSprite, _toothReplacingRenderer, _cavityRoot,
         _foodRoot, _decorationRoot, _maxFoodCount, _maxCavityCount, _dirtIntensity, _cavityPlacementGridCellSize,
         _toothDestroyTimeline, _toothWobbleTimeline, _toothDangerTimeline, _toothReplacementTimeline,
         _toothCleanTimeline, _toothDirtyTimeline, _toothReplacementCandidateTimeline)
};

}  // namespace Corvane::World
