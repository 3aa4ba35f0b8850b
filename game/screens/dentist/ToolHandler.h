#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class BoxCollider;
}  // namespace Engine

namespace Corvane::World {

class DentistMouthHandler;
class DentistTool;
class DragComponent;
class Tooth;
struct ToolListData;

/// The dentist's tray, which scrolls. It is also where tools meet teeth: in every frame each tool that is held works on
/// the teeth that it touches.
class ToolHandler : public PropTag {
 public:
  void UpdateLockState(bool isUnlocked, bool allowUnlockWithAd);
  /// Once the camera has its place.
  void UpdateScroller() const;
  /// How often each tool was let go, in the order of first use.
  List<Shared<ToolListData>> GetToolUsageData() const;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void LateUpdate() override;

 private:
  void LayoutTools() const;
  void AddTool(Ref<DentistTool> tool);
  void KeepOffTray(Ref<DentistTool> tool) const;
  void HandleToolReleased(Ref<DentistTool> tool);
  void ProcessTool(Ref<DentistTool> tool, bool wasReleased);
  bool ProcessNearest(Ref<DentistTool> tool, Ref<Tooth> nearest, bool canApply);
  bool ApplyTool(Ref<Tooth> tooth, Ref<DentistTool> tool);
  bool TryCreateDecoration(Ref<Tooth> tooth, Ref<DentistTool> tool);

  Ref<DentistMouthHandler> _mouthHandler;
  Ref<PropParent> _toolParent;
  Ref<DragComponent> _toolDragComponent;
  Ref<BoxCollider> _scrollContentArea;
  Ref<Transform> _adButtonHeightLocator;
  int _adCooldownSeconds = 20;
  float _toolSpacing = 0.1f;
  float _leftOffset = 0.2f;
  float _rightOffset = 0.2f;

  List<Ref<DentistTool>> _tools;  // with the copies that stick on teeth
  OrderedMap<Text, int64_t> _toolUsages;
  bool _isScrolling = false;
  bool _isUnlocked = false;
  bool _allowUnlockWithAd = false;

  FIELDS(PropTag, _mouthHandler, _toolParent, _toolDragComponent, _scrollContentArea, _adButtonHeightLocator,
         _adCooldownSeconds, _toolSpacing, _leftOffset, _rightOffset)
};

}  // namespace Corvane::World
