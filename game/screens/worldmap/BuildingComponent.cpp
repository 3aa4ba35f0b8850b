#include "game/screens/worldmap/BuildingComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Label.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

Text BuildingComponent::GetMapId() const {
  if (_buildingType == BuildingType::ComingSoon || !GetMap()) return nullptr;
  return GetMap()->GetId();
}

Text BuildingComponent::GetSceneName() const {
  switch (_buildingType) {
    case BuildingType::Scene:
      return GetMapId();
    case BuildingType::CharacterCustomization:
      return "character-selector";
    case BuildingType::IapShop:
      return "iap-store";
    case BuildingType::ComingSoon:
      return GetName();
  }
  throw OutOfRangeError();
}

std::optional<float> BuildingComponent::GetZoomInDurationOverride() const {
  return _overrideZoomInDuration ? std::optional(_zoomInDurationOverride) : std::nullopt;
}

Vector3 BuildingComponent::GetLeftPoint() const {
  const Bounds bounds = _buildingSpriteRenderer->GetBounds();
  return {bounds.GetMin().x + SceneVisibilityCheckOffset, bounds.GetMin().y, bounds.Center.z};
}

Vector3 BuildingComponent::GetRightPoint() const {
  const Bounds bounds = _buildingSpriteRenderer->GetBounds();
  return {bounds.GetMax().x - SceneVisibilityCheckOffset, bounds.GetMax().y, bounds.Center.z};
}

void BuildingComponent::Created() {
  const Ref<AnimationCurveCatalog> curves = ApplicationConfig::Instance()->GetAnimationCurveCatalog();
  _pressAnimation.Initialize(this, _animationRootTransform, curves->GetEntry("building-press-down"),
                             curves->GetEntry("building-release"));
  _disabledBuildingSprite->SetActive(false);
  _emptyPlotSprite->SetActive(false);
  _comingSoonTimer->SetText("");
  if (_buildingType != BuildingType::Scene || !GetMap()) {
    for (Ref<SceneObject> badge : {_lockSprite, _notificationBadgeSprite, _newBadge}) badge->SetActive(false);
  }
  if (_buildingType == BuildingType::ComingSoon) _lights->SetActive(false);
  if (_giftBadge) _giftBadge->SetActive(false);
}

void BuildingComponent::SetBuildingLocked(const BuildingStatus& status) {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  const Ref<PropCatalogEntry> map = GetMap();
  const Text mapId = GetMapId();

  _status = status;
  _status.IsAvailable = status.IsAvailable || status.IsRented ||
                        (map && map->IsLockedWithIapPack() &&
                         IapUtils::GetSceneLockConfig(map->GetUnlockingIapPack()->SuffixId) == LockConfig::Partial);
  _status.IsLockedByGradualRelease |= saved->GradualReleaseData->NewUnlockedMapsToAnimate.ContainsKey(mapId.ToString());
  _status.IsLockedByProgression |= saved->ProgressionData->NewUnlockedMapsToAnimate.ContainsKey(mapId.ToString());
  _isFreeScene = map && IapUtils::IsMapFree(map);

  _showGiftBuilding = false;
  if (_isFreeScene && mapId && !status.IsLockedByGradualRelease && !status.IsLockedByProgression) {
    saved->GiftBuildingsData.TryAdd(mapId.ToString(), MakeShared<GiftBuildingData>());
    _giftBuildingData = saved->GiftBuildingsData[mapId.ToString()];
    _showGiftBuilding = !_giftBuildingData->WasUnwrapped;
  }
  UpdateBuildingComponents();
}

void BuildingComponent::UpdateBuildingComponents() {
  _emptyPlotSprite->SetActive(IsLockedByProgression());
  _additionalSpritesHolder->SetActive(!IsLockedByProgression());
  _disabledBuildingSprite->SetActive(!IsLockedByProgression() && IsLockedByGradualRelease());
  _vfxRoot->SetActive(!IsLockedByProgression());
  if (IsLockedByProgression()) return;

  const bool isReleased = !IsLockedByGradualRelease();
  _buildingSpriteRenderer->GetOwner()->SetActive(isReleased);
  _lockSprite->SetActive(isReleased && !IsAvailable());
  _notificationBadgeSprite->SetActive(isReleased && _status.ShowNotificationBadge);
  _newBadge->SetActive(isReleased && _status.ShowNewBadge && !_isFreeScene);
  _freeBadgeOnBuilding->SetActive(isReleased && _isFreeScene);
  if (!isReleased) return;

  if (_showGiftBuilding) {
    _buildingRoot->SetActive(false);
    _additionalSpritesHolder->SetActive(false);
    _giftRoot->SetActive(true);
  } else if (_giftBadge) {
    _giftBadge->SetActive(_status.ShowNewGiftBadge);
  }
}

void BuildingComponent::Update() {
  _pressAnimation.Update(Clock::GetDeltaTime());
  ReportWhenSeen();
}

void BuildingComponent::ReportWhenSeen() {
  const Shared<GameplaySession> session = GetGameplaySession();
  const Ref<Camera> camera = session ? session->GetWorldCamera() : nullptr;
  if (!camera) return;

  const auto isInView = [&](Vector3 point) {
    const float x = camera->WorldToViewportPoint(point).x;
    return x >= 0 && x <= 1;
  };
  const bool wasVisible = std::exchange(_isVisible, isInView(GetLeftPoint()) && isInView(GetRightPoint()));
  if (_isVisible && !wasVisible)
    session->GetGameEventBus()->OnBuildingBecameVisible.Raise(GetSceneName(), IsAvailable());
}

void BuildingComponent::OnPointerDown(Shared<TouchEventData> touch) {
  if (ButtonUI::IsSecondTap(touch->GetPosition())) return;

  _timeStartedHolding = Clock::GetTime();
  _isPointerOverButton = true;
  _pressAnimation.Play(true);
}

void BuildingComponent::OnDrag(Shared<TouchEventData>) { Release(); }

void BuildingComponent::Release() {
  if (std::exchange(_isPointerOverButton, false)) _pressAnimation.Play(false);
}

void BuildingComponent::OnPointerUp(Shared<TouchEventData> touch) {
  const bool wasHeldTooLong = Clock::GetTime() - _timeStartedHolding > ButtonHoldTapTimeout;
  // What opens over the map lifts all fingers from it.
  const bool isMapInFront = GetGameplaySession()->GetTouchManager()->IsEnabled();
  if (IsLockedByProgression() || touch->IsDragging() || wasHeldTooLong || !isMapInFront) return Release();
  if (!std::exchange(_isPointerOverButton, false)) return;

  _pressAnimation.Stop();
  AnswerTap();
}

void BuildingComponent::AnswerTap() {
  if (IsLockedByGradualRelease()) TrySetComingSoonTimer();
  if (IsLockedByGradualRelease() || _buildingType == BuildingType::ComingSoon)
    return _selectedComingSoonTimeline->GetPlayer()->PlayFromStart();

  // Nobody has seen the badge of a building that is still wrapped.
  if (_giftBadge && !_showGiftBuilding) ManagerSystem::Instance()->GetInventoryManager()->ClearGiftBadge();
  _selectedTimeline->GetPlayer()->PlayFromStart();
  GetGameEventBus()->OnBuildingClick.Raise(this);
}

void BuildingComponent::TrySetComingSoonTimer() {
  const std::optional<TimeSpan> wait =
      ManagerSystem::Instance()->GetGradualReleaseManager()->GetTimeUntilMapIsUnlocked(GetMap());
  RichTextExtensions::SetLocalizedText(_comingSoonTimer,
                                       wait ? IapUtils::GetLongFormattedCountdownWithoutSecondsText(*wait) : "");
}

void BuildingComponent::UnwrapBuilding() {
  if (!std::exchange(_showGiftBuilding, false)) return;

  _giftBuildingData->WasUnwrapped = true;
  if (_giftBadge) _giftBadge->SetActive(_status.ShowNewGiftBadge);
  _giftUnwrapTimeline->GetPlayer()->PlayFromStart();
}

bool BuildingComponent::IsBeingUnwrapped() const {
  const Shared<ITimelineDirector> player = _giftUnwrapTimeline->GetPlayer();
  return player->GetState() == GraphPlaybackState::Playing && player->GetTime() < UnwrapDuration;
}

void BuildingComponent::PlayAdditionalTimeline() {
  const Ref<Camera> camera = GetGameplaySession()->GetWorldCamera();
  if (!camera || !_additionalTimelineHelper) return;

  _additionalTimelineHelper->GetTimelineDirector()->SetTrackBinding("Camera Transform", camera->GetTransform());
  _additionalTimelineHelper->PlayFromStart(true);
}

void BuildingComponent::PlaySpawnTimeline() {
  if (!IsLockedByProgression()) _spawnTimeline->GetPlayer()->PlayFromStart();
}

void BuildingComponent::PlayBecomeAvailableTimeline() {
  _status.IsLockedByGradualRelease = false;
  _status.IsLockedByProgression = false;
  PlaySpawnTimeline();
  UpdateBuildingComponents();
}

void BuildingComponent::PlayNewlyBoughtTimeline() { _newlyBoughtTimeline->GetPlayer()->PlayFromStart(); }

void BuildingComponent::SendNewContentReleaseEvent() const {
  using Status = NewContentRelease::LockedStatusEnum;
  NewContentRelease::Create(GetTimeSinceFirstStartAppMs() / 1000, GetSceneName(),
                            IsAvailable() ? Status::Unlocked : Status::Locked)
      .Post();
}

REGISTER(BuildingComponent)

}  // namespace Corvane::World
