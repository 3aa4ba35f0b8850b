/*
 * Lays out the tools in the tray, follows those that are held and applies them to the teeth they
 * touch. In each frame LateUpdate passes every dragged tool to ProcessTool, which measures its
 * overlap with all teeth and calls ApplyTool; a release takes the same path once more, except for
 * the mouth wash, which works on the mouth as a whole. Whether anything was applied goes back to
 * the tool as its used state. Stickers are copies that join the list of tools, so they can be
 * dragged, sorted and released like the others.
 */
#include "game/screens/dentist/ToolHandler.h"

#include "engine/math/Rect.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/screens/dentist/DentistMouthHandler.h"
#include "game/screens/dentist/DentistTool.h"
#include "game/screens/dentist/Tooth.h"

namespace Corvane::World {

// The tray

void ToolHandler::OnInit(Shared<SavedProp>) {
  _tools = _toolParent->GetComponentsInChildren<DentistTool>();
  LayoutTools();
}

void ToolHandler::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(_toolDragComponent->OnScroll.Add(this, [this] { _isScrolling = true; }));
  UntilDespawn(_toolDragComponent->OnDragEnded.Add(this, [this] { _isScrolling = false; }));
  for (Ref<DentistTool> tool : _tools) {
    // Comes before AddTool: while it is initialised, the tool starts to listen for its parent, and
    // the ForceAddChild in AddTool then tells it which tray is its own.
    tool->RequireComponent<PropComponent>()->Init(GetGameplaySession(), nullptr, /*animated=*/false,
                                                  PropSpawnSource::None);
    AddTool(tool);
  }
}

void ToolHandler::AddTool(Ref<DentistTool> tool) {
  _toolParent->ForceAddChild(tool->GetProp(), tool->GetProp()->GetTransform()->GetPosition(), /*animate=*/false);
  UntilDespawn(tool->OnToolReleased.Add(this, [this, tool] { HandleToolReleased(tool); }));
  tool->SetContainerDragCondition([this] { return _isScrolling; });
}

/// Side by side, about the middle of the tray. They remember their places when they are initialised.
void ToolHandler::LayoutTools() const {
  // Two tools 1 and 2 wide, with the default spacing and offsets, need 0.2 + 0.2 + 0.1 + 3 = 3.5.
  // The first then begins at 0.2 - 1.75 = -1.55, the second at -0.45, and it ends at 1.55, which
  // leaves 0.2 on the right.
  float width = _leftOffset + _rightOffset + _toolSpacing * static_cast<float>(_tools.Count() - 1);
  for (Ref<DentistTool> tool : _tools) width += tool->GetArea().GetSize().x;

  float left = _leftOffset - width / 2;
  for (Ref<DentistTool> tool : _tools) {
    tool->SetAdButtonYPos(_adButtonHeightLocator->GetPosition().y);
    const Rect area = tool->GetArea();
    const Ref<Transform> transform = tool->GetTransform();
    // The area need not lie evenly about the tool's origin, so its left edge is what gets aligned:
    // if that is at -0.5, a tool that begins at -1.55 has its origin at -1.05.
    transform->SetLocalPosition({left - area.GetMin().x, transform->GetLocalPosition().y, 0});
    left += area.GetSize().x + _toolSpacing;
  }
  _scrollContentArea->SetSize({width, _scrollContentArea->GetSize().y});
}

void ToolHandler::UpdateLockState(bool isUnlocked, bool allowUnlockWithAd) {
  // Kept for the stickers, which are made later and get the same lock settings.
  _isUnlocked = isUnlocked;
  _allowUnlockWithAd = allowUnlockWithAd;
  for (Ref<DentistTool> tool : _tools) tool->SetLockedState(isUnlocked, allowUnlockWithAd, _adCooldownSeconds);
}

void ToolHandler::UpdateScroller() const {
  _toolDragComponent->Initialize(GetGameplaySession(), GetGameplaySession()->GetTouchManager()->GetCamera());
  // Takes the width that LayoutTools has given the area, so the layout must be done first.
  _toolDragComponent->SetContentWidth(_scrollContentArea->GetBounds().GetSize().x);
  _toolDragComponent->ScrollToLeft();
}

List<Shared<ToolListData>> ToolHandler::GetToolUsageData() const {
  List<Shared<ToolListData>> data;
  for (const auto& [name, usages] : _toolUsages) data.Add(MakeShared<ToolListData>(name, usages));
  return data;
}

// Tools and teeth

void ToolHandler::LateUpdate() {
  _tools.RemoveAll([](const Ref<DentistTool>& tool) { return !tool || tool->GetProp()->IsDespawning(); });
  // Works on a clone because ProcessTool can add a new sticker to _tools, which must not happen to
  // a list that is being walked.
  for (Ref<DentistTool> tool : _tools.Clone()) {
    if (tool && tool->IsDragging()) {
      KeepOffTray(tool);
      ProcessTool(tool, /*wasReleased=*/false);
    }
  }
  // Sorting follows the processing, so a sticker made in this frame gets its order at once. A held
  // tool is drawn one above the last order of the tray.
  const int orderInHand = GetProp()->GetOrderableComponent()->GetLastSortingOrder() + 1;
  for (Ref<DentistTool> tool : _tools) tool->UpdateOrdering(orderInHand);
}

/// Beside what scrolls, and upright, wherever it was picked up.
void ToolHandler::KeepOffTray(Ref<DentistTool> tool) const {
  const Ref<Transform> transform = tool->GetProp()->GetTransform();
  const Ref<Transform> beside = _toolParent->GetTransform()->GetParent();
  // Already done in an earlier frame of this drag. Were the tool still a child of the tray,
  // scrolling would carry it along.
  if (transform->GetParent() == beside) return;
  transform->SetParent(beside);
  transform->SetEulerAngles({});
}

void ToolHandler::HandleToolReleased(Ref<DentistTool> tool) {
  // Moving a sticker that is already on a tooth is not another use of the tool.
  if (!tool->IsUsedAsDecoration()) {
    const Text& name = tool->GetDentistToolName();
    _toolUsages.Set(name, _toolUsages.GetOrDefault(name) + 1);
  }
  if (tool->GetToolIdentifier() != ToolType::MouthWash) return ProcessTool(tool, /*wasReleased=*/true);
  if (tool->GetSensor()->DistanceTo(*_mouthHandler->GetMouthCollider()) > 0) return;
  _mouthHandler->PlayMouthWashAnimation();
  // The teeth get clean later, by the signal of the timeline; the tool must count as used now,
  // since it chooses its way back right after this.
  tool->SetToolUsedState(true);
}

void ToolHandler::ProcessTool(Ref<DentistTool> tool, bool wasReleased) {
  const bool canApply = wasReleased || !tool->GetApplyOnRelease();
  const bool isForNearest = tool->GetApplyOnNearestToothOnly();
  Ref<Tooth> nearest;
  // Overlap is a negative distance, so starting at 0 admits only teeth that are touched, and the
  // deepest overlap wins: of -0.1 and -0.3 the second is taken. Without any overlap, nearest stays
  // null.
  float nearestDistance = 0;
  bool hasApplied = false;

  for (Ref<Tooth> tooth : _mouthHandler->GetTeeth()) {
    const float distance = tool->GetSensor()->DistanceTo(*tooth->GetToothInteractableArea());
    const bool isOverlapping = distance < 0;
    if (distance < nearestDistance) {
      nearestDistance = distance;
      nearest = tooth;
    }
    if (isForNearest) continue;
    if (isOverlapping && canApply) hasApplied |= ApplyTool(tooth, tool);
    tooth->UpdateOverlapState(*tool, isOverlapping && !wasReleased);
  }
  if (isForNearest) hasApplied = ProcessNearest(tool, nearest, canApply);

  // A sticker does not return to the tray, so one that no tooth has accepted would be left lying
  // about.
  if (wasReleased && tool->IsUsedAsDecoration() && !hasApplied) tool->Destroy(/*animated=*/true);
  tool->SetToolUsedState(hasApplied);
  // Only after all teeth are done, as the brush removes dirt by the way covered since this was
  // last called.
  tool->RememberPosition();
}

bool ToolHandler::ProcessNearest(Ref<DentistTool> tool, Ref<Tooth> nearest, bool canApply) {
  const Ref<Tooth> last = tool->GetLastCandidate();
  // The former candidate must be told that the tool has left, or its animation would go on beside
  // that of the new one.
  if (last && last != nearest) last->UpdateOverlapState(*tool, false);
  tool->SetLastCandidate(nearest);
  if (!nearest) return false;
  // On release the tool is no longer dragged, so this ends the preview before the tool is applied.
  nearest->UpdateOverlapState(*tool, tool->IsDragging());
  return canApply && ApplyTool(nearest, tool);
}

bool ToolHandler::ApplyTool(Ref<Tooth> tooth, Ref<DentistTool> tool) {
  // A tooth refuses tools while it is being blown up or replaced. The result of this method tells
  // whether the tool counts as used; both brushes do so on a clean tooth too.
  if (!tooth->AllowsTools()) return false;
  switch (tool->GetToolIdentifier()) {
    case ToolType::PowerBrush:
      tooth->RemoveFood(*tool);
      tooth->RemoveDirt(*tool);
      return true;
    case ToolType::Brush:
      tooth->RemoveDirt(*tool);
      return true;
    case ToolType::Syringe:
      return tooth->TryFillCavity(*tool);
    case ToolType::WaterFloss:
      return tooth->RemoveFood(*tool);
    case ToolType::Dynamite:
      return tooth->TryDestroyTooth();
    case ToolType::ToothReplacement:
      return tooth->ReplaceTooth(*tool);
    case ToolType::MouthWash:
      tooth->RemoveFoodAndDirt(/*playCleanAnimation=*/false);
      return false;
    case ToolType::Decoration:
    case ToolType::GooglyEyes:
    case ToolType::Braces:
      return TryCreateDecoration(tooth, tool);
    case ToolType::Worm:
      return tooth->TryAddCavity(*tool);
    case ToolType::Dirt:
      return tooth->AddDirt(*tool);
  }
  return false;
}

bool ToolHandler::TryCreateDecoration(Ref<Tooth> tooth, Ref<DentistTool> tool) {
  if (tooth->IsDestroyed()) return false;
  Ref<DentistTool> sticker = tool;
  if (!tool->IsUsedAsDecoration()) {
    const Ref<PropComponent> copy = GetPropLifeTimeUtils()->Spawn(tool->GetProp());
    sticker = copy->GetTag<DentistTool>();
    // Must precede SetLockedState, which leaves a decoration open whatever the settings are. The
    // position is set before AddTool, which hands on the current one.
    sticker->SetIsUsedAsDecoration(true);
    copy->GetTransform()->SetPosition(tool->GetProp()->GetTransform()->GetPosition());
    AddTool(sticker);
    sticker->SetLockedState(_isUnlocked, _allowUnlockWithAd, _adCooldownSeconds);
    _tools.Add(sticker);
  }
  // Comes after AddTool, which makes the sticker a child of the tray; here it moves on to the
  // tooth. A sticker that was dragged from another tooth skips the copying and is put on directly.
  tooth->SetDecoration(sticker);
  sticker->PlaySpawnAnimation();
  return true;
}

REGISTER(ToolHandler)

}  // namespace Corvane::World
